#pragma once

#include <string>

#include "engine/scene/Layer.h"

class LayoutOwner;

// A popup: dims what lies below and keeps its touches, until it goes. CPopUIManager stacks those of one flow.
//
//   class SeedSelectLayer : public ModalPopup {
//   public:
//       static SeedSelectLayer* create() { return make<SeedSelectLayer>(); }
//       SeedSelectLayer() : ModalPopup(-276, "SeedSelect") {}
//
//   private:
//       bool init() override {
//           Node* root = showLayout("plantSeeds");
//           if (!root) return false;
//           closeOnTapOutside(child(root, 1));
//           onClick(child(root, {8, 3}), method(this, &SeedSelectLayer::BtnPlant));
//           …
//       }
//   };
//   director().getRunningScene()->addChild(SeedSelectLayer::create());
class ModalPopup : public Layer {
public:
    virtual void close() { removeFromParent(); }

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override {}

protected:
    // The priority is the one it has when no other popup is open. Scripts hear of it under the name of its view, if it
    // has one, and may know it by another when it closes.
    explicit ModalPopup(int priority = -384, std::string view = {}) : ModalPopup(priority, view, view) {}
    ModalPopup(int priority, std::string view, std::string closedView);

    // In the middle of the screen. Null when there is no such layout.
    Node* showLayout(const std::string& name, LayoutOwner* owner = nullptr);
    // Without it, taps beside the popup do nothing.
    void closeOnTapOutside(Node* frame) { frame_ = frame; }
    virtual void tappedOutside(Touch*) { close(); }

private:
    std::string view_, closedView_;
    Weak<Node> frame_;
};

Point screenMiddle();  // of the part of the design that this screen shows

// Tells the scripts that a native screen came or went.
void notifyOpenView(const std::string& view);
void notifyCloseView(const std::string& view);
