#pragma once

#include <optional>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// A picture that nodes are drawn into, one pixel a unit. Put it on stage to show it.
//
//   canvas->begin();
//   canvas->visit(figure);
//   auto pixel = canvas->readPixel(x, y);
//   canvas->end();
class RenderTexture : public Node {
public:
    static RenderTexture* create(int width, int height);  // null when it cannot be made
    RenderTexture(int width, int height);
    ~RenderTexture() override;
    bool init() override;

    void begin();                // keeps what is there
    void begin(Color4 clear);
    // Draws the node with its own transform, outside its parents. Nothing is culled, and the draw order of touches stays.
    void visit(Node* node);
    void end();

    // Whole coordinates, origin bottom left; nothing outside the picture. Between begin and end, and after.
    std::optional<Color4> readPixel(int x, int y);
    Image readImage();  // upright
    // The picture exists when the call returns. Names are relative to the writable folder; sub-folders are made.
    bool saveToFile(const std::string& name);

    Texture* getTexture() const { return texture_; }

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    int width_, height_;
    Ref<Texture> texture_;
    unsigned framebuffer_ = 0, stencil_ = 0;
    struct Saved;
    std::unique_ptr<Saved> saved_;
};
