#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// The frame around the handbook and the achievements.
class CPanelHandBookBack : public CPanelBase {
public:
    CPanelHandBookBack() : CPanelBase("PanelHandBookBack") {}
    void selAchievePage();
};
