/*
 * Decodes PNG and JPEG data into RGBA pixels, loads pictures as textures and writes PNG files. The
 * first bytes, not the file name, choose the decoder. PngReader tries UsualPng first and turns to
 * libpng when that reports no height. It hands out rows in order, so loadTexture() can fill a
 * texture strip by strip through one buffer, while Image::decode() unpacks a picture whole.
 * Failure shows as an empty Image, a null texture or false.
 */
#include <SDL_image.h>
#include <png.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <memory>
#include <mutex>
#include <span>
#include <utility>

#include "engine/draw/Texture.h"
#include "engine/draw/TextureFile.h"
#include "engine/draw/UsualPng.h"
#include "engine/io/Files.h"

namespace {

// The largest shipped sheets have 4096 × 4096 pixels; photos may be as large.
constexpr int64_t kMaxSide = 8192, kMaxPixels = 4096 * 4096;

// Counted in 64 bits, so that the product of two allowed sides can't overflow. 8192 x 2048 just
// passes; 8192 x 2049 has too many pixels.
bool isReasonable(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

bool isPng(const uint8_t* data, std::size_t size) { return size > 8 && std::memcmp(data, "\x89PNG\r\n\x1a\n", 8) == 0; }

// libpng requires that its error handler doesn't return; the jump lands at the setjmp made last
// for this struct.
void giveUp(png_structp png, png_const_charp) { png_longjmp(png, 1); }
void ignore(png_structp, png_const_charp) {}

// The library's working memory: a block for each thread that one picture after the other uses, then the heap.
class Workspace {
public:
    static png_voidp take(png_structp, png_alloc_size_t size) {
        Workspace& own = get();
        if (size >= kSize - own.used_) return std::malloc(size);
        // Counts the pieces that are out. They aren't reused singly: the block starts from 0 again
        // once the last is back.
        ++own.pieces_;
        // Returns the old offset and moves used_ on by whole steps, so that the next piece is
        // aligned: with a step of 16, 20 bytes take 32.
        return own.block_.get() + std::exchange(own.used_, own.used_ + (size + kStep - 1) / kStep * kStep);
    }

    // Has to run on the thread that took the piece: another thread's block has another range, and
    // the piece would wrongly go to free().
    static void giveBack(png_structp, png_voidp piece) {
        Workspace& own = get();
        if (std::less<void*>()(piece, own.block_.get()) || !std::less<void*>()(piece, own.block_.get() + kSize))
            std::free(piece);
        else if (--own.pieces_ == 0)
            own.used_ = 0;
    }

private:
    static constexpr std::size_t kSize = 128 << 10, kStep = alignof(std::max_align_t);

    static Workspace& get() {
        thread_local Workspace workspace;
        return workspace;
    }

    std::unique_ptr<char[]> block_ = std::make_unique_for_overwrite<char[]>(kSize);
    std::size_t used_ = 0, pieces_ = 0;
};

// Hands out the rows of any PNG as RGBA, from the top. The library reports a fault by a jump to the last setjmp.
class PngReader {
public:
    PngReader(const uint8_t* data, std::size_t size) : usual_({data, size}), rest_(data, size) {
        width = usual_.width;
        height = usual_.height;
        if (!height) open();
    }
    ~PngReader() { png_destroy_read_struct(&png_, &info_, nullptr); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    bool isInterlaced() const { return passes_ > 1; }  // then all rows are read at once

    // Reads the next `rows` rows, following those of earlier calls. For an interlaced picture this
    // must be its full height.
    bool read(int rows, Image& strip) {
        if (usual_.height) return usual_.read(rows, strip);
        strip.width = width;
        strip.height = rows;
        strip.pixels.resize(rowBytes() * rows);
        // Set in each call, because the one in open() belongs to a function that has returned. The
        // pixels are sized before it, as a jump back runs no destructors.
        if (setjmp(png_jmpbuf(png_))) return false;
        // Each pass adds pixels to the same rows, so i wraps round: with 7 passes over 8 rows, i =
        // 8 is row 0 again.
        for (int i = 0; i < passes_ * strip.height; ++i)
            png_read_row(png_, &strip.pixels[i % strip.height * rowBytes()], nullptr);
        return true;
    }

    int width = 0, height = 0;  // 0 when it can't be read

private:
    void open() {
        png_ = png_create_read_struct_2(PNG_LIBPNG_VER_STRING, nullptr, giveUp, ignore, nullptr, Workspace::take,
                                        Workspace::giveBack);
        info_ = png_create_info_struct(png_);
        if (!info_ || setjmp(png_jmpbuf(png_))) return;
        png_set_read_fn(png_, this, take);
        png_set_option(png_, PNG_IGNORE_ADLER32, PNG_OPTION_ON);  // the chunks' own checksums cover the same bytes
        png_read_info(png_, info_);
        // Comes before rows are unpacked. Leaving here, or by a fault, keeps height at 0, which
        // marks the picture as unreadable.
        if (!isReasonable(png_get_image_width(png_, info_), png_get_image_height(png_, info_))) return;
        // From here on the different kinds of PNG become 8-bit RGBA: palettes and small greys are
        // expanded, 16 bits scaled to 8, grey spread over three channels and opaque alpha added
        // where there is none.
        png_set_expand(png_);
        png_set_scale_16(png_);
        png_set_gray_to_rgb(png_);
        png_set_add_alpha(png_, 0xff, PNG_FILLER_AFTER);
        png_set_alpha_mode(png_, PNG_ALPHA_PNG, PNG_DEFAULT_sRGB);
        passes_ = png_set_interlace_handling(png_);
        // Puts the settings above into effect, so it has to follow them.
        png_read_update_info(png_, info_);
        width = static_cast<int>(png_get_image_width(png_, info_));
        height = static_cast<int>(png_get_image_height(png_, info_));
    }
    std::size_t rowBytes() const { return static_cast<std::size_t>(width) * 4; }

    static void take(png_structp png, png_bytep to, std::size_t count) {
        auto& rest = static_cast<PngReader*>(png_get_io_ptr(png))->rest_;
        // png_error doesn't return, so the copy below is never reached with too few bytes.
        if (count > rest.size()) png_error(png, "cut off");
        std::memcpy(to, rest.data(), count);
        rest = rest.subspan(count);
    }

    UsualPng usual_;
    std::span<const uint8_t> rest_;
    png_structp png_ = nullptr;  // the library's, for all others
    png_infop info_ = nullptr;
    int passes_ = 1;
};

Image decodePng(const uint8_t* data, std::size_t size) {
    PngReader png(data, size);
    Image image;
    if (!png.height || !png.read(png.height, image)) return {};
    return image;
}

// Photos and portraits are written while the player waits: as runs of differences, which needs no search and little
// memory.
bool encodePng(const Image& image, std::string& file) {
    png_structp png = png_create_write_struct_2(PNG_LIBPNG_VER_STRING, nullptr, giveUp, ignore, nullptr,
                                                Workspace::take, Workspace::giveBack);
    png_infop info = png_create_info_struct(png);
    // Faults further down come back here too; `file` may then hold the beginning of a PNG.
    if (!info || setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        return false;
    }
    auto append = [](png_structp writer, png_bytep bytes, std::size_t count) {
        static_cast<std::string*>(png_get_io_ptr(writer))->append(reinterpret_cast<const char*>(bytes), count);
    };
    png_set_write_fn(png, &file, append, [](png_structp) {});
    // Stores each row as its difference from the one above, which turns areas that stay the same
    // downwards into runs of zeros.
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_UP);
    png_set_compression_strategy(png, Z_RLE);
    png_set_compression_window_bits(png, 12);
    png_set_compression_mem_level(png, 4);
    png_set_IHDR(png, info, image.width, image.height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_BASE, PNG_FILTER_TYPE_BASE);
    png_write_info(png, info);
    for (std::size_t y = 0; y < static_cast<std::size_t>(image.height); ++y)
        png_write_row(png, &image.pixels[y * image.width * 4]);
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return true;
}

// The size that a JPEG's header states, before anything is unpacked.
std::array<int64_t, 2> jpegSize(const uint8_t* data, std::size_t size) {
    // Starts behind the two bytes that open the file and goes from segment to segment. Nine bytes
    // are needed because the width in a frame header ends at `at + 8`.
    for (std::size_t at = 2; at + 9 <= size && data[at] == 0xff;) {
        uint8_t marker = data[at + 1];
        if (marker == 0xff) {  // padding
            ++at;
            continue;
        }
        // c4, c8 and cc lie among the frame headers' markers but mean other things.
        bool isFrame = marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (isFrame) return {data[at + 7] << 8 | data[at + 8], data[at + 5] << 8 | data[at + 6]};
        // The stated length includes its own two bytes but not the marker's: 00 10 is 16, so a
        // segment at 2 is followed by one at 20.
        at += 2 + (data[at + 2] << 8 | data[at + 3]);
    }
    return {0, 0};
}

Image decodeJpeg(const uint8_t* data, std::size_t size) {
    auto [width, height] = jpegSize(data, size);
    // A header without a stated size gives 0 x 0 and ends here as well.
    if (!isReasonable(width, height)) return {};
    static std::once_flag started;
    std::call_once(started, [] { IMG_Init(IMG_INIT_JPG); });
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    // The 1 has SDL close the stream, also on failure.
    Surface packed(IMG_LoadTyped_RW(SDL_RWFromConstMem(data, static_cast<int>(size)), 1, "JPG"), SDL_FreeSurface);
    if (!packed) return {};
    Surface surface(SDL_ConvertSurfaceFormat(packed.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface) return {};
    Image image{surface->w, surface->h, std::vector<uint8_t>(static_cast<std::size_t>(surface->w) * surface->h * 4)};
    std::size_t row = static_cast<std::size_t>(image.width) * 4;
    // Copied row by row, as the surface's pitch may be larger than a row of pixels.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&image.pixels[y * row], static_cast<uint8_t*>(surface->pixels) + y * surface->pitch, row);
    return image;
}

// A missing "a.pvr.ccz" is looked for as "a.png"; other names get no second try.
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
    const auto bytes = readPictureFile(name);
    if (!bytes) return nullptr;
    PngReader png(bytes->data(), bytes->size());
    // What PngReader can't read, JPEGs included, is decoded whole. So are interlaced PNGs, whose
    // rows aren't complete before the last pass.
    if (!png.height || png.isInterlaced()) return Texture::create(Image::decode(bytes->data(), bytes->size()));

    Texture* texture = make<Texture>(png.width, png.height);
    if (!texture->upload(nullptr)) return nullptr;
    const int rows = rowsOfAStrip(png.width);
    // Keeps its memory from picture to picture, so two threads must not be in here together.
    static Image strip;  // one for all: a figure has dozens of small pictures
    for (int top = 0; top < png.height; top += rows) {
        // The last strip may be shorter: 150 rows in strips of 64 are read as 64, 64 and 22.
        if (!png.read(std::min(rows, png.height - top), strip)) return nullptr;
        texture->write(strip, 0, top);
    }
    return texture;
}

bool Image::savePng(const std::string& path) const {
    std::string file;
    // Encoded in memory first, so an empty image or a failed encoding leaves the file at `path`
    // untouched.
    return !pixels.empty() && encodePng(*this, file) &&
           Files::get().write(path, file, Files::Readers::All, Files::Disk::Later);
}
