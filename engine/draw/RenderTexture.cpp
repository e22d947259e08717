#include "engine/draw/RenderTexture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include "engine/base/Format.h"
#include "engine/draw/ReadPixels.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"

struct RenderTexture::Buffers {
    Ref<Texture> texture;
    unsigned framebuffer = 0, stencil = 0;

    bool usable() const { return texture && texture->getHandle(); }
    bool fits(int width, int height) const {
        return usable() && texture->getWidth() == width && texture->getHeight() == height;
    }

    bool make(int width, int height) {
        texture = ::make<Texture>(width, height);
        if (!texture->upload(nullptr)) return false;
        glGenFramebuffers(1, &framebuffer);
        glGenRenderbuffers(1, &stencil);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->getHandle(), 0);
        glBindRenderbuffer(GL_RENDERBUFFER, stencil);
        // Many devices only have a stencil that shares its buffer with a depth.
        for (unsigned format : {GL_DEPTH24_STENCIL8_OES, GL_STENCIL_INDEX8}) {
            bool shared = format != GL_STENCIL_INDEX8;
            glRenderbufferStorage(GL_RENDERBUFFER, format, width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, shared ? stencil : 0);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil);
            if (glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE) return true;
        }
        return false;
    }

    ~Buffers() {
        if (!usable()) return;
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteRenderbuffers(1, &stencil);
    }

    // The last ones that nobody needs any more, oldest first.
    static std::vector<std::unique_ptr<Buffers>>& spare() {
        static std::vector<std::unique_ptr<Buffers>> spare;
        return spare;
    }
};

RenderTexture* RenderTexture::create(int width, int height) {
    auto* canvas = make<RenderTexture>(width, height);
    if (!canvas) logLine("no canvas of %d × %d", width, height);
    return canvas;
}

RenderTexture::RenderTexture(int width, int height) : width_(width), height_(height) {
    setAnchor(0.5f, 0.5f);
    setContentSize({static_cast<float>(width), static_cast<float>(height)});
}

bool RenderTexture::init() {
    if (width_ <= 0 || height_ <= 0 || !Renderer::getSurface()) return false;
    auto& spare = Buffers::spare();
    auto place = std::find_if(spare.begin(), spare.end(), [&](auto& b) { return b->fits(width_, height_); });
    if (place != spare.end()) {
        buffers_ = std::move(*place);
        spare.erase(place);
    } else {
        buffers_ = std::make_unique<Buffers>();
        Renderer::get().pushTarget(0, 1, 1, Rect(0, 0, 1, 1));
        bool made = buffers_->make(width_, height_);
        Renderer::get().popTarget();
        if (!made) return false;
    }
    frame_ = Frame::create(buffers_->texture);
    begin({0, 0, 0, 0});
    end();
    return true;
}

RenderTexture::~RenderTexture() {
    frame_ = nullptr;
    constexpr std::size_t kSpare = 4;
    // A picture that is still shown somewhere must stay as it is.
    if (!buffers_ || !buffers_->usable() || buffers_->texture->getRetainCount() > 1) return;
    auto& spare = Buffers::spare();
    std::erase_if(spare, [](auto& buffers) { return !buffers->usable(); });
    if (spare.size() == kSpare) spare.erase(spare.begin());
    spare.push_back(std::move(buffers_));
}

void RenderTexture::begin() {
    if (drawing_ || !buffers_->usable()) return;
    Renderer::get().pushTarget(buffers_->framebuffer, width_, height_, Rect(Point(), getContentSize()));
    drawing_ = true;
}

void RenderTexture::begin(Color4 clear) {
    begin();
    if (drawing_) Renderer::get().clearTarget(clear);
}

void RenderTexture::visit(Node* node) {
    if (!node || !drawing_) return;
    DrawState state;
    state.toScreen = false;
    node->visit(Renderer::get(), state);
}

void RenderTexture::end() {
    if (drawing_) Renderer::get().popTarget();
    drawing_ = false;
}

Image RenderTexture::read(int left, int top, int width, int height) {
    bool wasDrawing = drawing_;
    begin();
    if (!drawing_) return {};
    Image image = Renderer::get().read(left, top, width, height);
    if (!wasDrawing) end();
    return image;
}

std::optional<Color4> RenderTexture::readPixel(int x, int y) {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return std::nullopt;
    Image image = read(x, height_ - 1 - y, 1, 1);
    if (!image) return std::nullopt;
    return Color4(image.pixels[0], image.pixels[1], image.pixels[2], image.pixels[3]);
}

Image RenderTexture::readImage() { return read(0, 0, width_, height_); }

bool RenderTexture::readImage(Image& image) {
    bool wasDrawing = drawing_;
    begin();
    if (!drawing_) return false;
    Renderer::get().flush();
    image.width = width_;
    image.height = height_;
    readPixels(0, 0, image);  // a canvas is drawn upside down
    if (!wasDrawing) end();
    return true;
}

bool RenderTexture::saveToFile(const std::string& name) {
    const std::string path = Files::get().writablePath() + name;
    TextureCache::get().remove(path);  // or the last picture would be shown again
    return readImage().savePng(path);
}

Texture* RenderTexture::getTexture() const { return buffers_->texture; }

void RenderTexture::draw(Renderer& renderer, const DrawState& state) {
    if (!drawing_) renderer.picture(*frame_, state.transform, tintOver(state.tint), Blend::Normal, getShader());
}
