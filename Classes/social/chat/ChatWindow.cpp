#include "Classes/social/chat/ChatWindow.h"

#include "Classes/core/Events.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "engine/ui/Control.h"

namespace {
constexpr int kPriority = -425, kZ = 250;
constexpr float kTabWidth = 110;
}  // namespace

ChatWindowBase::ChatWindowBase(const char* name) : CPanelBase(name) {
    setPopPanel(true, CPopUIManager::getInstance()->priorityForNext(kPriority));
}

void ChatWindowBase::showOn(Node* parent) {
    if (parent && !getParent()) parent->addChild(this, kZ);
}

void ChatWindowBase::onEnter() {
    CPanelBase::onEnter();
    announce("ADDLAYERUPSPINE");
}

void ChatWindowBase::onExit() {
    announce("REDUCELAYERUPSPINE");
    CPanelBase::onExit();
}

void ChatWindowBase::setTouchable(Node* group, bool touchable) {
    if (!group) return;
    if (auto* control = dynamic_cast<Control*>(group)) control->setTouchEnabled(touchable);
    for (const auto& node : group->getChildren()) setTouchable(node.get(), touchable);
}

void ChatWindowBase::chooseTab(const Ui& tabs, int tag) {
    if (!tabs) return;
    for (const auto& tab : tabs.node()->getChildren()) Ui(tab.get()).select(tab->getTag() == tag);
}

void ChatWindowBase::showTab(const Ui& tabs, int tag, bool shown) {
    if (tabs[tag].isVisible() == shown) return;
    tabs[tag].show(shown);
    tabs.moveBy(shown ? kTabWidth : -kTabWidth, 0);
}
