#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// Characters cut from one picture with equal cells, row by row; the first cell shows `first`. Characters outside draw
// nothing.
class DigitLabel : public TintedNode {
public:
    // A missing picture, or "" with cells of no size, gives a label that draws nothing.
    static DigitLabel* create(const std::string& text, const std::string& picture, int cellWidth, int cellHeight,
                              char first);
    DigitLabel() { setAnchor(0.5f, 0.5f); }

    const std::string& getString() const { return text_; }
    void setString(const std::string& text);
    void setFont(const std::string& picture, int cellWidth, int cellHeight, char first);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    void textChanged();

    std::string text_;
    Ref<Frame> picture_;
    int cellWidth_ = 0, cellHeight_ = 0;
    char first_ = '0';
};
