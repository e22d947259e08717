#include <SDL_image.h>
#include <png.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <memory>
#include <mutex>
#include <span>

#include "engine/draw/Texture.h"
#include "engine/draw/TextureFile.h"
#include "engine/io/Files.h"

namespace {

// The largest shipped sheets have 4096 × 4096 pixels; photos may be as large.
constexpr int64_t kMaxSide = 8192, kMaxPixels = 4096 * 4096;

bool isReasonable(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

bool isPng(const uint8_t* data, std::size_t size) { return size > 8 && std::memcmp(data, "\x89PNG\r\n\x1a\n", 8) == 0; }

// Hands out the rows of any PNG as RGBA, from the top. The library reports a fault by a jump to the last setjmp.
class PngReader {
public:
    PngReader(const uint8_t* data, std::size_t size) : rest_(data, size) {
        if (!info_ || setjmp(png_jmpbuf(png_))) return;
        png_set_read_fn(png_, this, take);
        png_set_option(png_, PNG_IGNORE_ADLER32, PNG_OPTION_ON);  // the chunks' own checksums cover the same bytes
        png_read_info(png_, info_);
        if (!isReasonable(png_get_image_width(png_, info_), png_get_image_height(png_, info_))) return;
        png_set_expand(png_);
        png_set_scale_16(png_);
        png_set_gray_to_rgb(png_);
        png_set_add_alpha(png_, 0xff, PNG_FILLER_AFTER);
        png_set_alpha_mode(png_, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
        passes_ = png_set_interlace_handling(png_);
        png_read_update_info(png_, info_);
        width = static_cast<int>(png_get_image_width(png_, info_));
        height = static_cast<int>(png_get_image_height(png_, info_));
    }
    ~PngReader() { png_destroy_read_struct(&png_, &info_, nullptr); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    bool isInterlaced() const { return passes_ > 1; }  // then all rows are read at once

    bool read(int rows, Image& strip) {
        const std::size_t rowBytes = static_cast<std::size_t>(width) * 4;
        strip.width = width;
        strip.height = rows;
        strip.pixels.resize(rowBytes * rows);
        if (setjmp(png_jmpbuf(png_))) return false;
        for (int i = 0; i < passes_ * rows; ++i) png_read_row(png_, &strip.pixels[i % rows * rowBytes], nullptr);
        return true;
    }

    int width = 0, height = 0;  // 0 when it can't be read

private:
    static void take(png_structp png, png_bytep to, std::size_t count) {
        auto& rest = static_cast<PngReader*>(png_get_io_ptr(png))->rest_;
        if (count > rest.size()) png_error(png, "cut off");
        std::memcpy(to, rest.data(), count);
        rest = rest.subspan(count);
    }
    static void giveUp(png_structp png, png_const_charp) { png_longjmp(png, 1); }
    static void ignore(png_structp, png_const_charp) {}

    std::span<const uint8_t> rest_;
    png_structp png_ = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, giveUp, ignore);
    png_infop info_ = png_create_info_struct(png_);
    int passes_ = 1;
};

Image decodePng(const uint8_t* data, std::size_t size) {
    PngReader png(data, size);
    Image image;
    if (!png.height || !png.read(png.height, image)) return {};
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

std::optional<Bytes> readPictureFile(const std::string& name) {
    auto bytes = Files::get().read(name);
    constexpr std::string_view kPacked = ".pvr.ccz";
    if (bytes || !name.ends_with(kPacked)) return bytes;
    return Files::get().read(name.substr(0, name.size() - kPacked.size()) + ".png");
}

}  // namespace

Image Image::decode(const uint8_t* data, std::size_t size) {
    if (isPng(data, size)) return decodePng(data, size);
    if (size > 3 && std::memcmp(data, "\xff\xd8\xff", 3) == 0) return decodeJpeg(data, size);
    return {};
}

Image Image::load(const std::string& name) {
    const auto bytes = readPictureFile(name);
    return bytes ? decode(bytes->data(), bytes->size()) : Image();
}

Texture* loadTexture(const std::string& name) {
    constexpr int kStripBytes = 64 << 10;
    const auto bytes = readPictureFile(name);
    if (!bytes) return nullptr;
    PngReader png(bytes->data(), bytes->size());
    if (!png.height || png.isInterlaced()) return Texture::create(Image::decode(bytes->data(), bytes->size()));

    Texture* texture = make<Texture>(png.width, png.height);
    if (!texture->upload(nullptr)) return nullptr;
    const int rows = kStripBytes / (4 * png.width);
    Image strip;
    for (int top = 0; top < png.height; top += rows) {
        if (!png.read(std::min(rows, png.height - top), strip)) return nullptr;
        texture->write(strip, 0, top);
    }
    return texture;
}

bool Image::savePng(const std::string& path) const {
    if (pixels.empty()) return false;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = width;
    png.height = height;
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;  // photos and portraits are written while the player waits
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    const auto bytes = std::make_unique_for_overwrite<char[]>(size);
    if (!png_image_write_to_memory(&png, bytes.get(), &size, 0, pixels.data(), 0, nullptr)) return false;
    return Files::get().write(path, std::string_view(bytes.get(), size));
}
