#pragma once

#include <vector>

#include "engine/base/Values.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

// Filled shapes: any outline that doesn't cross itself. A border lies half inside.
class DrawNode : public Node {
public:
    static DrawNode* create() { return make<DrawNode>(); }

    void drawPolygon(const std::vector<Point>& points, Color4 fill, float borderWidth, Color4 border);
    void drawPointArray(CCDrawArray* points, Color4 fill, float borderWidth, Color4 border);
    void drawRect(const Rect& rect, Color4 fill);
    void clear();
    // Kept for scripts; borders have their own widths.
    void setLineWidth(int width) { lineWidth_ = width; }
    float getLineWidth() const { return static_cast<float>(lineWidth_); }

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    void add(const std::vector<Point>& points, const std::vector<uint16_t>& triangles, Color4 color);

    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
    int lineWidth_ = 1;
};
