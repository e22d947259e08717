#include "Classes/app/update/CPanelRecoverTip.h"

#include "Classes/app/update/CHotUpdate.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/ui/panels/CPanelManager.h"

constexpr int kGroup = 1000, kMessage = 1001, kNo = 1003, kYes = 1004;

static const bool known = registerPanel<CPanelRecoverTip>("PanelRecoverTip");

CPanelRecoverTip::CPanelRecoverTip() : CPanelBase("PanelRecoverTip") { setPopPanel(true, -768); }

void CPanelRecoverTip::buildControls() {
    addControl({kGroup});
    for (int tag : {kMessage, kNo, kYes}) addControl({kGroup, tag});
    buildCtrUpEvents(method(this, &CPanelRecoverTip::onNoBtnClick), kNo, true);
    buildCtrUpEvents(method(this, &CPanelRecoverTip::onYesBtnClick), kYes, true);
}

void CPanelRecoverTip::setTotalSize(float megabytes) {
    ui()[{kGroup, kMessage}].text(text("hotupdate_recover", static_cast<double>(megabytes)));
}

void CPanelRecoverTip::onYesBtnClick() {
    close();
    CHotUpdate::getInstancePtr()->recoverAll();
}
