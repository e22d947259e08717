#pragma once

#include <vector>

#include "engine/base/Values.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

// Filled shapes. Colours are cut to their range; any simple polygon will do, hollow ones too.
class DrawNode : public Node {
public:
    static DrawNode* create() { return make<DrawNode>(); }

    void drawPolygon(const std::vector<Point>& points, Color4 fill, float borderWidth, Color4 border);
    void drawPointArray(CCDrawArray* points, Color4 fill, float borderWidth, Color4 border);
    void drawRect(const Rect& rect, Color4 fill);
    void clear();
    void setLineWidth(int width) { lineWidth_ = width; }
    float getLineWidth() const { return static_cast<float>(lineWidth_); }

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
    int lineWidth_ = 1;
};
