#pragma once

#include <memory>
#include <optional>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// A picture that nodes are drawn into, one pixel a unit. Put it on stage to show it. Cheap enough to make one for a
// single tap: the buffers of the last ones are used again.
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

    void begin();  // keeps what is there; a new one is clear
    void begin(Color4 clear);
    // Draws the node with its own transform, outside its parents. Nothing is culled, and the draw order of touches
    // stays.
    void visit(Node* node);
    void end();

    // Whole coordinates, origin bottom left; nothing outside the picture. Between begin and end, and after.
    std::optional<Color4> readPixel(int x, int y);
    Image readImage();             // upright
    bool readImage(Image& image);  // into the memory that it has already
    // The picture exists when the call returns. Names are relative to the writable folder; sub-folders are made.
    bool saveToFile(const std::string& name);

    Texture* getTexture() const;

    void draw(Renderer& renderer, const DrawState& state) override;
    using Node::visit;

private:
    struct Buffers;
    Image read(int left, int top, int width, int height);

    int width_, height_;
    bool drawing_ = false;
    std::unique_ptr<Buffers> buffers_;
    Ref<Frame> frame_;
};
