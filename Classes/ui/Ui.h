#pragma once

#include <string>
#include <vector>

#include "Classes/ui/Looks.h"
#include "engine/base/Format.h"
#include "engine/scene/Node.h"

enum class Align : uint8_t;
enum class ControlEvent : uint16_t;
enum class VerticalAlign : uint8_t;
struct RichTextLook;

// The way to a node, tag by tag:  constexpr Tags kStarTab{3, 4};
struct Tags {
    template <class... Tag>
    constexpr Tags(int first, Tag... rest) : tags{first, static_cast<int>(rest)...}, count(1 + sizeof...(rest)) {}
    int tags[8];
    int count;
};

// Where on the screen a layout hangs: by its middle, by the middle of its upper edge, or by its upper left corner.
enum class Hang { Middle, Top, TopLeft };

// A handle on a node of a screen; see README.md. It doesn't own the node, and is cheap to copy, keep and capture.
//
//   row[kPrice].text("%d/%d", have, need).color(ink::kBrown);
//   row[kBuy].enable(have >= need).onTap([=, this] { buy(offer); });
//
// A node that is missing, or can't do what is asked, is logged as an error with its layout and path. The handle of a
// missing or dead node is empty, and an empty handle does nothing.
class Ui {
public:
    using Tap = Method<Node*, ControlEvent>;  // may take the tapped node

    Ui() = default;
    Ui(Node* node, std::string name = {}) : node_(node), path_(std::move(name)) {}  // the name is for the log

    // ---- Finding
    Ui operator[](const Tags& path) const;
    template <class Tag>
    requires std::is_integral_v<Tag> || std::is_enum_v<Tag> Ui operator[](Tag tag) const {
        return (*this)[Tags(static_cast<int>(tag))];
    }
    Ui ifThere(const Tags& path) const;  // for a node that may well be missing
    Node* node() const { return node_; }
    operator Node*() const { return node_; }
    template <class T>
    T* as() const {
        return dynamic_cast<T*>(node());
    }

    // ---- Any node
    const Ui& show(bool shown = true) const;
    const Ui& hide() const { return show(false); }
    const Ui& at(Point position) const;
    const Ui& at(float x, float y) const { return at({x, y}); }
    const Ui& moveBy(float x, float y) const;
    const Ui& anchor(float x, float y) const;  // also of a layer, which is then placed by it
    const Ui& size(Size size) const;           // of a label: the box of its text
    const Ui& growBy(float width, float height) const;
    const Ui& stretch(float offsets = 2) const;  // loses that many screen offsets of its height
    const Ui& scale(float factor) const { return scale(factor, factor); }
    const Ui& scale(float x, float y) const;
    const Ui& fit(Size box, bool alsoGrow = false) const;  // scaled down into the box
    const Ui& rotate(float degrees) const;
    const Ui& z(int order) const;
    const Ui& tag(int tag) const;
    const Ui& color(Color3 color) const;  // of a text its letters; anything else is tinted
    const Ui& opacity(int opacity) const;
    const Ui& gray(bool gray = true) const;  // with all that is in it
    const Ui& run(Action* action) const;
    const Ui& play(const std::string& name) const;  // an armature's movement, or a layout's timeline
    const Ui& clear() const;                        // removes its children
    void remove() const;

    bool isVisible() const;  // its own flag
    Point position() const;
    Size size() const;
    Point middle() const { return size().middle(); }  // in its own space: where a centred child goes
    bool contains(const Touch* touch) const;

    // ---- Texts: labels of all kinds, edit boxes, the titles of buttons
    const Ui& text(const std::string& text) const;  // as it stands
    template <class First, class... Rest>
    const Ui& text(std::string_view pattern, const First& first, const Rest&... rest) const {
        return text(formatWith(pattern, {FormatArgument(first), FormatArgument(rest)...}));
    }
    const Ui& number(int64_t number) const { return text(std::to_string(number)); }
    std::string text() const;
    const Ui& font(const std::string& name) const;
    const Ui& fontSize(float size) const;
    const Ui& align(Align align, VerticalAlign vertical = {}) const;
    const Ui& stroke(int look) const;  // 1 to 5: the looks of Label::newEnableStroke, which also colour the text
    const Ui& stroke(Color3 color, float width) const;
    const Ui& outline(Color3 color, float width) const;  // of the glyphs themselves
    const Ui& bold(Color3 color, float extraWidth) const;
    const Ui& itemName(int itemId) const;

    // ---- Pictures: sprites, nine-slices, buttons, menu items
    const Ui& picture(const std::string& name) const;
    const Ui& picture(const std::string& name, Size box) const { return picture(name).fit(box); }
    const Ui& itemIcon(int itemId, Size box) const;
    const Ui& currencyIcon(int itemId) const;  // the small sign of stamina, gold and diamonds; else the item's icon
    const Ui& flip(bool x, bool y = false) const;
    const Ui& insets(float all) const { return insets(all, all, all, all); }
    const Ui& insets(float left, float right, float top, float bottom) const;
    const Ui& percent(float percent) const;               // a progress bar; anything else is scaled in width
    const Ui& stars(int count, Point middle = {}) const;  // in place of those that it had
    // A red point: shown from 1 on. Its label (tag 1), if it has one, tells the count, or "99+".
    const Ui& badge(int count, int most = 99) const;

    // ---- Taps. A handler takes the place of the one before it. Any node with a size can be tapped.
    const Ui& onTap(const Tap& tapped) const;
    const Ui& onPress(const Tap& pressed) const;  // as soon as the finger is down
    const Ui& enable(bool enabled = true) const;
    const Ui& select(bool selected = true) const;  // the chosen look of a button or menu item
    const Ui& zooms(bool zooms) const;             // whether it grows under the finger
    // Edit boxes. The handlers get the text.
    const Ui& placeholder(const std::string& text) const;
    const Ui& onTyped(const Method<const std::string&>& changed) const;
    const Ui& onEdited(const Method<const std::string&>& finished) const;

    // ---- Building: each adds a child and answers its handle. Pictures and texts are placed by their middle.
    Ui add(Node* child, Point at) const;
    Ui add(Node* child) const;  // where it is
    Ui addNode(Point at = {}) const;
    Ui addLayout(const std::string& name, Point at = {}) const;
    Ui addLayout(const std::string& name, Hang hang) const;  // to a node that lies over the screen
    Ui addSprite(const std::string& picture, Point at = {}) const;
    Ui addFrame(const std::string& picture, Size size, Point at = {}) const;  // a nine-slice
    Ui addColor(Color4 color, Size size = {}) const;                          // without a size: the whole screen
    Ui addLabel(const std::string& text, float fontSize, Point at = {}) const;
    Ui addRichText(const std::string& text, Size box, Point at, const RichTextLook& look) const;
    Ui addDigits(int font, const std::string& text, Point at = {}) const;  // see createLabelAtlasWithString
    Ui addButton(const std::string& picture, Point at = {}) const;
    Ui addMenu(Point at = {}) const;  // for scripts and guides that look for menu items; else buttons will do
    Ui addItem(const std::string& picture, Point at = {}, const std::string& pressedPicture = {}) const;  // to a menu
    Ui addEditBox(Size size, float fontSize, int maxLength, Point at = {}) const;  // one line, with the key "done"
    Ui addProgress(const std::string& picture, Point at = {}) const;               // empty; fills from the left
    Ui addArmature(const std::string& name, Point at = {}) const;  // of "animation/NAME/"; plays its movement NAME
    Ui addRedPoint(Point at) const;                                // hidden; see badge()
    Ui addTopBar() const;                                          // stamina, gold and diamonds, at the screen's top

    // Tabs, tagged 0, 1 …, of which the first is chosen. The handler gets the index when a tap chooses another one.
    struct Tab {
        std::string picture, chosenPicture;
        Point at;
    };
    Ui addTabs(const std::vector<Tab>& tabs, const Method<int>& chosen) const;
    const Ui& choose(int index) const;  // of such tabs; doesn't call the handler

private:
    template <class T>
    T* need(const char* kind) const;
    class Label* label() const;
    class Control* control() const;
    void lacks(const char* kind) const;

    Weak<Node> node_;
    std::string path_;
};
