// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/ui/CPanelBase.h"

Node* CPanelBase::loadFromCCB(const std::string&) {
    PENDING();
    return nullptr;
}
void CPanelBase::buildControls() { PENDING(); }
void CPanelBase::close() { PENDING(); }
void CPanelBase::adjustScreen() { PENDING(); }
void CPanelBase::adjustOffset() { PENDING(); }
