#include "Classes/ui/panels/CPanelLuaBase.h"

#include "Classes/core/scripts/CLuaOperator.h"
#include "Classes/ui/nodes/CPopUIManager.h"

constexpr int kPriority = -385;

bool CPanelLuaBase::init() {
    auto* scripts = CLuaOperator::getInstancePtr();
    bool known = CPanelBase::init() && scripts->doFile("ui/" + getName() + ".lua");
    scripts->setVaule(getName() + ".uPanel", this);
    auto* popups = CPopUIManager::getInstancePtr();
    popups->startListen();
    setPopPanel(true, popups->priorityForNext(kPriority));
    return known;
}

void CPanelLuaBase::onEnter() {
    setPopPanel(true, getTouchPriority());  // whatever was set before
    CPanelBase::onEnter();
}

void CPanelLuaBase::call(const char* method, const ScriptValue& argument) {
    CLuaOperator::getInstancePtr()->callLuaFunction(getName() + method, {argument});
}

void CPanelLuaBase::buildControls() {
    auto* scripts = CLuaOperator::getInstancePtr();
    scripts->setVaule(getName() + ".sName", getName());
    scripts->setVaule(getName() + ".yOffset", getYOffset());
    scripts->setVaule(getName() + ".ndRoot", getRoot());
    call(":buildControls", getRoot());
}

void CPanelLuaBase::adjustScreen() {
    call(":adjustScreen", getRoot());
    call(":afterAdjustScreen", getRoot());
}

void CPanelLuaBase::close() {
    if (closing_) return;  // the script may close the panel once more
    KeepAlive alive(this);
    closing_ = true;
    call(":onClose", this);
    CPanelBase::close();
    closing_ = false;
}
