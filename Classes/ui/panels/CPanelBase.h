#pragma once

#include <initializer_list>
#include <map>
#include <string>

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// A part of the screen that is built from a layout and known by its name: see CPanelManager, which makes them.
//
//   static const bool known = registerPanel<CPanelBuy>("PanelBuy");
//
//   void CPanelBuy::buildControls() {
//       ui()[kBuy].onTap(method(this, &CPanelBuy::onBuyClick));
//   }
//   void CPanelBuy::showPrice(int price) { ui()[kPrice].number(price); }
class CPanelBase : public Layer {
public:
    explicit CPanelBase(std::string name);

    // The steps in which a panel is built, in this order.
    virtual Node* loadFromCCB(const std::string& file);  // the layout's root; null when there is no such layout
    virtual void buildControls() {}
    virtual void adjustOffset();
    virtual void adjustScreen() {}
    virtual void close();  // and frees its pictures; the panel may be gone afterwards

    void addToParent(Node* parent);  // on top
    void addToParent(Node* parent, int tag);

    // A popup keeps all touches from what lies below; other panels take none but for their controls.
    void setPopPanel(bool pop, int priority);
    void setSwallowTouch(bool swallow) { setSwallowsTouches(swallow); }
    int getChildTouchEnablePriority() const { return getTouchPriority() - 1; }

    Node* getRoot() const { return root_; }
    Ui ui() const { return {root_, name_}; }  // the layout
    const std::string& getName() const { return name_; }
    Node* getUsefulControl(int tag) const;
    // Runs the handler when the control is tapped; false without such a control.
    bool buildCtrUpEvents(const Method<Node*, ControlEvent>& handler, int tag, bool topmost = false);
    // Its pictures leave memory when it closes.
    bool isNeedListenTexAdd() const { return recordsTextures_; }

    bool isVisible() const override;  // that of the layout
    void setVisible(bool visible) override;

    bool isModal() const override;
    void registerWithTouchDispatcher() override;
    void onExit() override;

protected:
    // Remembers a node of the layout under the last of its tags.
    void addControl(std::initializer_list<int> tags);
    void addControl(int tag, Node* node) { controls_[tag] = node; }
    template <class T>
    T* control(int tag) const {
        return dynamic_cast<T*>(getUsefulControl(tag));
    }

    // The layout hangs from the screen's upper edge. What belongs to the lower edge is moved by −yOffset, what belongs
    // into the middle by half of that.
    int getYOffset() const { return yOffset_; }

    bool recordsTextures_ = true;

private:
    std::string name_;
    Weak<Node> root_;
    std::map<int, Weak<Node>> controls_;
    int yOffset_;
    bool pop_ = false;
};
