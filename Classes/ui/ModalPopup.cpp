#include "Classes/ui/ModalPopup.h"

#include "Classes/core/nodes/CPopUIManager.h"
#include "engine/base/Format.h"
#include "engine/scene/Director.h"
#include "engine/script/ScriptEngine.h"
#include "engine/ui/Layout.h"

constexpr Color4 kDim{0, 0, 0, 75};

ModalPopup::ModalPopup(int priority, std::string view, std::string closedView)
    : view_(std::move(view)), closedView_(std::move(closedView)) {
    setTouchPriority(CPopUIManager::getInstancePtr()->priorityForNext(priority));
    setTouchEnabled(true);
    addChild(ColorLayer::create(kDim), -3);
}

void ModalPopup::onEnter() {
    Layer::onEnter();
    if (!view_.empty()) notifyOpenView(view_);
}

void ModalPopup::onExit() {
    Layer::onExit();
    if (!closedView_.empty()) notifyCloseView(closedView_);
}

void ModalPopup::ccTouchEnded(Touch* touch) {
    if (frame_ && !frame_->contains(touch)) tappedOutside(touch);
}

Node* ModalPopup::showLayout(const std::string& name, LayoutOwner* owner) {
    Node* root = readLayout(name, owner);
    if (!root) return nullptr;
    root->setIgnoresAnchorForPosition(false);
    root->setAnchor(0.5f, 0.5f);
    root->setPosition(screenMiddle());
    addChild(root, 3, 1);
    return root;
}

Point screenMiddle() { return Rect(director().getVisibleOrigin(), director().getVisibleSize()).middle(); }

static void notify(const char* what, const std::string& view) {
    logLine("----------------%s %s", what, view);
    ScriptEngine::get().runString(format("game:sendNotification(Notification.%s,%s)", what, lua::quote(view)));
}
void notifyOpenView(const std::string& view) { notify("OpenView", view); }
void notifyCloseView(const std::string& view) { notify("CloseView", view); }
