#pragma once

#include <string>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

class Texture;

enum class Align : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Center, Bottom };

// Text in any installed font; characters that it lacks come from one that has them. "\n" breaks lines. The content size
// is right at once after every change.
class Label : public TintedNode {
public:
    static Label* create() { return create("", "Arial", 12); }
    static Label* create(const std::string& text, const std::string& font, float size) {
        return make<Label>(text, font, size);
    }
    Label(std::string text, std::string font, float size);
    ~Label() override;

    const std::string& getString() const { return text_; }
    void setString(const std::string& text);
    const std::string& getFontName() const { return font_; }
    void setFontName(const std::string& font);
    float getFontSize() const { return fontSize_; }
    void setFontSize(float size);
    // The colour of the glyphs themselves; setColor() tints on top.
    void setFontFillColor(Color3 color, bool applyNow = true);
    Color3 getFontFillColor() const { return fill_; }

    void setDimensions(Size box);  // 0: as wide, or as high, as the text; a width wraps lines, a height cuts them off
    void setAlignment(Align align, VerticalAlign vertical = VerticalAlign::Top);

    // An outline of the glyphs.
    void enableOutline(Color4 color, float width, bool applyNow = true);
    void disableOutline(bool applyNow = true) { enableOutline(outline_, 0, applyNow); }

    // Another outline, which takes the place of the first: the text drawn four times behind itself, a little to each
    // side. Types 1 to 5 are looks of the house that also colour the text, −1 none.
    void newEnableStroke(int type);
    void newEnableStrokeWithColor(Color3 color, float width);

    void draw(Renderer& renderer, const DrawState& state) override;
    void setContentSize(Size size) override { setDimensions(size); }  // the text decides: a set size becomes the box

private:
    struct Layout;
    void textChanged();
    void drawGlyphs(Renderer& renderer, const Transform& place, Point shift, bool outlines, Color4 color) const;

    std::string text_, font_;
    float fontSize_;
    Size box_;
    Align align_ = Align::Center;
    VerticalAlign verticalAlign_ = VerticalAlign::Top;
    Color3 fill_;
    Color4 outline_;
    float outlineWidth_ = 0;
    Color3 strokeColor_;
    float strokeWidth_ = 0;
    std::unique_ptr<Layout> layout_;
};
