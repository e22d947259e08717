#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>

#include "engine/draw/Renderer.h"
#include "engine/draw/TextureFile.h"

static void unpackRgba4444(const uint8_t* pixels, std::size_t count, std::vector<uint8_t>& to) {
    to.clear();
    for (std::size_t i = 0; i < count; ++i) {
        unsigned pixel = pixels[2 * i] | pixels[2 * i + 1] << 8;
        for (int shift = 12; shift >= 0; shift -= 4) to.push_back(static_cast<uint8_t>((pixel >> shift & 15) * 17));
    }
}

static void multiplyByOpacity(std::vector<uint8_t>& pixels) {
    for (uint8_t *pixel = pixels.data(), *end = pixel + pixels.size(); pixel < end; pixel += 4) {
        const unsigned alpha = pixel[3];
        if (alpha == 0)
            std::memset(pixel, 0, 4);
        else if (alpha != 255)
            for (int c = 0; c < 3; ++c) pixel[c] = static_cast<uint8_t>((pixel[c] * alpha + 127) / 255);
    }
}

int rowsOfAStrip(int width) { return std::max(1, (16 << 10) / std::max(1, width)); }

Texture* Texture::create(const Image& image) {
    return create(image.pixels.data(), image.pixels.size(), Format::RGBA8888, image.width, image.height);
}

Texture* Texture::create(const void* data, std::size_t bytes, Format format, int width, int height) {
    if (!data || width <= 0 || height <= 0) return nullptr;
    std::size_t count = static_cast<std::size_t>(width) * height;
    if (bytes / (format == Format::RGBA8888 ? 4 : 2) < count) return nullptr;
    Texture* texture = make<Texture>(width, height);
    if (!texture->upload(nullptr)) return nullptr;

    const int rows = rowsOfAStrip(width);
    const auto* pixels = static_cast<const uint8_t*>(data);
    static Image strip;
    strip.width = width;
    for (int top = 0; top < height; top += rows) {
        strip.height = std::min(rows, height - top);
        const std::size_t first = static_cast<std::size_t>(width) * top,
                          size = static_cast<std::size_t>(width) * strip.height;
        if (format == Format::RGBA8888)
            strip.pixels.assign(pixels + 4 * first, pixels + 4 * (first + size));
        else
            unpackRgba4444(pixels + 2 * first, size, strip.pixels);
        texture->write(strip, 0, top);
    }
    return texture;
}

bool Texture::upload(const uint8_t* multiplied) {
    surface_ = Renderer::getSurface();
    if (!surface_) return false;
    int limit = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &limit);
    if (width_ > limit || height_ > limit) return false;
    glGenTextures(1, &handle_);
    setSmooth(true);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    while (glGetError() != GL_NO_ERROR) {
    }
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, multiplied);
    return glGetError() == GL_NO_ERROR;
}

void Texture::write(const Image& part, int x, int y) {
    if (!getHandle()) return;
    static std::vector<uint8_t> pixels;  // kept: memory that is touched for the first time is dear
    glBindTexture(GL_TEXTURE_2D, handle_);
    const std::size_t rowBytes = static_cast<std::size_t>(part.width) * 4;
    const int rows = rowsOfAStrip(part.width);
    for (int top = 0; top < part.height; top += rows) {
        const int height = std::min(rows, part.height - top);
        pixels.assign(part.pixels.data() + top * rowBytes, part.pixels.data() + (top + height) * rowBytes);
        multiplyByOpacity(pixels);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + top, part.width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
}

Texture::~Texture() {
    if (!getHandle()) return;
    Renderer::get().flush();  // it may wait to be drawn
    glDeleteTextures(1, &handle_);
}

unsigned Texture::getHandle() const { return surface_ == Renderer::getSurface() ? handle_ : 0; }

void Texture::setSmooth(bool smooth) {
    if (!getHandle()) return;
    glBindTexture(GL_TEXTURE_2D, handle_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
}
