#pragma once

#include <vector>

#include "Classes/ui/panels/CPanelBase.h"

// The popup in which the large figure wears a suit of the suit book. Its layout is "spineShow.ccbi".
class CPanelHandBookSpine : public CPanelBase {
public:
    static constexpr const char* kName = "CPanelHandBookSpine";

    CPanelHandBookSpine();
    void buildControls() override;
    void adjustOffset() override;

    void showSuit(const std::vector<int>& items, int sex);
    void btnClose() { close(); }

private:
    Ui boy_, girl_;
};
