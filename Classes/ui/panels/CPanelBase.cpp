#include "Classes/ui/panels/CPanelBase.h"

#include "Classes/core/util/Lookup.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/nodes/CTextureCheck.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "engine/scene/Director.h"
#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"

constexpr int kPriority = -612;
constexpr int kTopmostPriority = -99999;
constexpr int kOnTop = 307;
constexpr int kAmongOthers = 100;

CPanelBase::CPanelBase(std::string name)
    : name_(std::move(name)), yOffset_(static_cast<int>(-2 * CommonUtils::getScreenOffsetY())) {
    Layer::setTouchPriority(kPriority);
}

Node* CPanelBase::loadFromCCB(const std::string& file) {
    root_ = readLayout(file);
    addChild(root_);
    return root_;
}

void CPanelBase::adjustOffset() { setPositionY(getPositionY() + (director().getVisibleSize().height - 1136) / 2); }

void CPanelBase::close() {
    KeepAlive alive(this);
    director().getTouchDispatcher().remove(this);
    auto* panels = CPanelManager::getInstancePtr();
    if (panels->get(name_) == this)
        panels->destory(name_);
    else
        removeFromParent();  // another one has taken its name meanwhile
    CTextureCheck::getInstancePtr()->removeTextures();
}

void CPanelBase::addToParent(Node* parent) {
    if (parent) parent->addChild(this, kOnTop);
}
void CPanelBase::addToParent(Node* parent, int tag) {
    if (parent) parent->addChild(this, kAmongOthers, tag);
}

void CPanelBase::setPopPanel(bool pop, int priority) {
    setTouchPriority(priority);
    pop_ = pop;
    setModal(pop);
    if (!pop)
        director().getTouchDispatcher().remove(this);
    else if (isRunning())
        registerWithTouchDispatcher();
}

void CPanelBase::registerWithTouchDispatcher() {
    if (pop_) Layer::registerWithTouchDispatcher();
}

void CPanelBase::addControl(std::initializer_list<int> tags) { addControl(*(tags.end() - 1), descendant(root_, tags)); }

Node* CPanelBase::getUsefulControl(int tag) const { return findObject(controls_, tag); }

bool CPanelBase::buildCtrUpEvents(const Method<Node*, ControlEvent>& handler, int tag, bool topmost) {
    auto* button = control<Control>(tag);
    if (!button) return false;
    button->onClick(handler);
    button->setTouchEnabled(true);
    button->setTouchPriority(topmost ? kTopmostPriority : getChildTouchEnablePriority());
    return true;
}

bool CPanelBase::isVisible() const { return root_ && root_->isVisible(); }
bool CPanelBase::isModal() const { return Layer::isModal() && (!root_ || root_->isVisible()); }

void CPanelBase::setVisible(bool visible) {
    Layer::setVisible(visible);  // scripts add nodes beside the layout
    ui().show(visible);
}

void CPanelBase::onExit() {
    logLine("%s: onExit", name_);
    Layer::onExit();
}
