#pragma once

#include "Classes/ui/CPanelBase.h"

// How far a download is; before it, perhaps the question whether to begin.
class CPanelProgress : public CPanelBase {
public:
    CPanelProgress() : CPanelBase("PanelProgress") {}

    void showDlg(bool prompt);  // the question, else the bar
    void setTip(const std::string& text);
};
