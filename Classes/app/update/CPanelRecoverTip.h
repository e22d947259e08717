#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// Asks whether all downloaded files shall be fetched anew.
class CPanelRecoverTip : public CPanelBase {
public:
    CPanelRecoverTip();
    void setTotalSize(float megabytes);

private:
    void buildControls() override;
    void onNoBtnClick() { close(); }
    void onYesBtnClick();
};
