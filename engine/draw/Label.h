#pragma once

#include <string>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

class Texture;

enum class Align : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Center, Bottom };

// Text in any installed font; faces that lack Chinese glyphs are completed from one that has them. "\n" breaks lines. The
// content size is right at once after every change.
class Label : public TintedNode {
public:
    static Label* create() { return make<Label>(std::string(), std::string("Arial"), 12.f); }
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

    Size getDimensions() const { return box_; }
    void setDimensions(Size box);  // 0: as wide, or as high, as the text; a width wraps lines
    void setAlignment(Align align, VerticalAlign vertical = VerticalAlign::Top);
    Align getAlignment() const { return align_; }
    VerticalAlign getVerticalAlignment() const { return verticalAlign_; }

    // An outline of the glyphs.
    void enableOutline(Color4 color, float width, bool applyNow = true);
    void disableOutline(bool applyNow = true);

    // An outline made of four shifted copies behind the text, which follow it. Types 1 to 5 are looks of the house, −1 none.
    void newEnableStroke(int type);
    void newEnableStrokeWithColor(Color3 color, float width);

    void draw(Renderer& renderer, const DrawState& state) override;
    void setContentSize(Size size) override;  // the text decides; a set size only becomes the box

private:
    struct Layout;
    void textChanged();
    void refreshStroke();

    std::string text_, font_;
    float fontSize_;
    Color3 fill_;
    Size box_;
    Align align_ = Align::Center;
    VerticalAlign verticalAlign_ = VerticalAlign::Top;
    Color4 outline_;
    float outlineWidth_ = 0;
    bool stroked_ = false;
    int strokeType_ = -1;
    Color3 strokeColor_;
    float strokeWidth_ = 0;
    std::unique_ptr<Layout> layout_;
};

// Characters cut from one picture with equal cells; the first cell shows `first`. Characters outside draw nothing.
class DigitLabel : public TintedNode {
public:
    static DigitLabel* create(const std::string& text, const std::string& picture, int cellWidth, int cellHeight,
                              char first);
    DigitLabel();

    const std::string& getString() const { return text_; }
    void setString(const std::string& text);
    void setFont(const std::string& picture, int cellWidth, int cellHeight, char first);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    std::string text_;
    Ref<Texture> texture_;
    int cellWidth_ = 0, cellHeight_ = 0;
    char first_ = '0';
};

// Text from a bitmap font, "fonts/NAME.fnt" with its picture.
class BitmapLabel : public TintedNode {
public:
    static BitmapLabel* create(const std::string& text, const std::string& font);  // null when the font is missing
    ~BitmapLabel() override;

    const std::string& getString() const { return text_; }
    void setString(const std::string& text);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    struct Font;
    BitmapLabel();
    std::string text_;
    std::shared_ptr<Font> bitmapFont_;
    template <class T, class... Args>
    friend T* make(Args&&...);
};
