#pragma once

#include "Classes/ui/CPanelBase.h"

// Asks whether all resources shall be fetched anew.
class CPanelRecoverTip : public CPanelBase {
public:
    CPanelRecoverTip() : CPanelBase("PanelRecoverTip") {}
    void setTotalSize(float megabytes);
};
