#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/Layer.h"

// Something in a menu that can be tapped.
class MenuItem : public Node {
public:
    static MenuItem* create(const Method<Node*>& clicked = {});
    MenuItem();

    // The handler gets the item. The item and its menu live until it returns, whatever it removes.
    void onClick(const Method<Node*>& clicked) { clicked_ = clicked; }
    virtual void activate();
    virtual void selected() { selected_ = true; }  // the look of being pressed
    virtual void unselected() { selected_ = false; }
    bool isSelected() const { return selected_; }
    virtual void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }

protected:
    virtual Node* getShownPicture() const { return nullptr; }

private:
    Method<Node*> clicked_;
    bool enabled_ = true;
    bool selected_ = false;
};

// An item with a picture for each state. The picture grows a little while pressed.
class MenuItemSprite : public MenuItem, public Tinted {
public:
    // Any nodes: sprites, nine-slices, labels. Null without a normal one.
    static MenuItemSprite* create(Node* normal, Node* selected = nullptr, Node* disabled = nullptr,
                                  const Method<Node*>& clicked = {});
    // The same picture for both states when `selected` is "". Null when the normal one is missing.
    static MenuItemSprite* create(const std::string& normal, const std::string& selected = {},
                                  const std::string& disabled = {}, const Method<Node*>& clicked = {});

    bool initWithNodes(Node* normal, Node* selected, Node* disabled);
    Node* getNormalImage() const { return normal_; }
    Node* getSelectedImage() const { return selectedImage_; }
    void setNormalImage(Node* image);
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);

    void setScalesWhenPressed(bool scales) { scales_ = scales; }
    void UnScaleBig() { setScalesWhenPressed(false); }
    void setNormalGray();  // both pictures in grey, until…
    void removeNormalGray();
    bool isGray() const { return gray_; }

    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;
    void setOpacity(int opacity) override;
    void setColor(Color3 color) override;

protected:
    Node* getShownPicture() const override;

private:
    std::array<Node*, 3> images() const { return {normal_, selectedImage_, disabled_}; }
    void setImage(Ref<Node>& slot, Node* image);
    void showState();

    Ref<Node> normal_, selectedImage_, disabled_;
    Weak<Node> grown_;
    Point restScale_;
    bool scales_ = true;
    bool gray_ = false;
};

// Steps through its items with every tap, then reports.
class MenuItemToggle : public MenuItem {
public:
    static MenuItemToggle* create(const std::vector<MenuItem*>& items, const Method<Node*>& clicked = {});
    void addItem(MenuItem* item);
    int getSelectedIndex() const { return index_; }
    void setSelectedIndex(int index);
    MenuItem* getSelectedItem() const;

    void activate() override;
    void selected() override;
    void unselected() override;
    void setEnabled(bool enabled) override;

protected:
    Node* getShownPicture() const override;

private:
    std::vector<Ref<MenuItem>> items_;
    int index_ = -1;
};

// Takes touches for its items. Place it at (0, 0) and its items where they belong. In a list, a drag that begins on an
// item scrolls the list; a menu that doesn't swallow lets the list see its taps as well.
class Menu : public Layer {
public:
    static constexpr int kDefaultPriority = -128;

    static Menu* create(const std::vector<MenuItem*>& items = {});
    Menu();

    void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }

    // Exactly one item stays selected, and enlarged; the handler runs when the choice changes.
    void setCheckBoxMode(bool on) { checkBox_ = on; }
    bool select(int index);  // runs the item's handler; false when it was selected already, is disabled or isn't there
    int getSelectedIndex() const;

    MenuItem* itemForTouch(const Touch* touch) const;  // the enabled, visible item on top

    void setTouchEnabled(bool enabled) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void onExit() override;

protected:
    Weak<Touch> finger_;
    Weak<MenuItem> selectedItem_;  // under the finger; after a tap, the one that was tapped

private:
    std::vector<MenuItem*> items() const;
    void setPressed(MenuItem* item);
    bool check(MenuItem* item);

    bool enabled_ = true;
    bool checkBox_ = false;
    bool wasSelected_ = false;  // the item under the finger, before that came
    Weak<MenuItem> checked_;
};
