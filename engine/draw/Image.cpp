#include <SDL_image.h>
#include <png.h>

#include <array>
#include <cstring>
#include <memory>
#include <mutex>

#include "engine/draw/Texture.h"
#include "engine/io/Files.h"

namespace {

// The largest shipped sheets have 4096 × 4096 pixels; photos may be as large.
constexpr int64_t kMaxSide = 8192, kMaxPixels = 4096 * 4096;

bool isReasonable(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

Image decodePng(const uint8_t* data, std::size_t size) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    Image image;
    if (png_image_begin_read_from_memory(&png, data, size) && isReasonable(png.width, png.height)) {
        png.format = PNG_FORMAT_RGBA;
        std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(png));
        if (png_image_finish_read(&png, nullptr, pixels.data(), 0, nullptr))
            image = {static_cast<int>(png.width), static_cast<int>(png.height), std::move(pixels)};
    }
    png_image_free(&png);
    return image;
}

// The size that a JPEG's header states, before anything is unpacked.
std::array<int64_t, 2> jpegSize(const uint8_t* data, std::size_t size) {
    for (std::size_t at = 2; at + 9 <= size && data[at] == 0xff;) {
        uint8_t marker = data[at + 1];
        if (marker == 0xff) {  // padding
            ++at;
            continue;
        }
        bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (isFrame) return {data[at + 7] << 8 | data[at + 8], data[at + 5] << 8 | data[at + 6]};
        at += 2 + (data[at + 2] << 8 | data[at + 3]);
    }
    return {0, 0};
}

Image decodeJpeg(const uint8_t* data, std::size_t size) {
    auto [width, height] = jpegSize(data, size);
    if (!isReasonable(width, height)) return {};
    static std::once_flag started;
    std::call_once(started, [] { IMG_Init(IMG_INIT_JPG); });
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface packed(IMG_LoadTyped_RW(SDL_RWFromConstMem(data, static_cast<int>(size)), 1, "JPG"), SDL_FreeSurface);
    if (!packed) return {};
    Surface surface(SDL_ConvertSurfaceFormat(packed.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface) return {};
    Image image{surface->w, surface->h, std::vector<uint8_t>(static_cast<std::size_t>(surface->w) * surface->h * 4)};
    std::size_t row = static_cast<std::size_t>(image.width) * 4;
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&image.pixels[y * row], static_cast<uint8_t*>(surface->pixels) + y * surface->pitch, row);
    return image;
}

}  // namespace

Image Image::decode(const uint8_t* data, std::size_t size) {
    if (size > 8 && std::memcmp(data, "\x89PNG\r\n\x1a\n", 8) == 0) return decodePng(data, size);
    if (size > 3 && std::memcmp(data, "\xff\xd8\xff", 3) == 0) return decodeJpeg(data, size);
    return {};
}

Image Image::load(const std::string& name) {
    auto bytes = Files::get().read(name);
    constexpr std::string_view kPacked = ".pvr.ccz";
    if (!bytes && name.ends_with(kPacked))
        bytes = Files::get().read(name.substr(0, name.size() - kPacked.size()) + ".png");
    return bytes ? decode(bytes->data(), bytes->size()) : Image();
}

bool Image::savePng(const std::string& path) const {
    if (pixels.empty()) return false;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = width;
    png.height = height;
    png.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, 0);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) return false;
    return Files::get().write(path, std::string_view(bytes.data(), size));
}
