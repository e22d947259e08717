#pragma once

#include <string>

#include "engine/scene/Node.h"

class BitmapFont;

// A line of text in a font made of pictures: "fonts/NAME.fnt" in its text form, with the picture that it names.
class BitmapLabel : public TintedNode {
public:
    static BitmapLabel* create(const std::string& text, const std::string& name);  // null when the font is missing
    explicit BitmapLabel(BitmapFont* font);
    ~BitmapLabel() override;

    const std::string& getString() const { return text_; }
    void setString(const std::string& text);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    std::string text_;
    Ref<BitmapFont> font_;
};
