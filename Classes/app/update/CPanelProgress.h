#pragma once

#include "Classes/ui/panels/CPanelBase.h"

class ProgressTimer;

// How far a download is; before it, perhaps the question whether to begin.
class CPanelProgress : public CPanelBase {
public:
    CPanelProgress() : CPanelBase("PanelProgress") {}

    void showDlg(bool prompt);  // the question, else the bar
    void setPercent(float percent);
    float getPercent() const;
    void setTip(const std::string& text);
    void setTipEx(const std::string& text);
    void setDownSize(float megabytes);  // in the question

private:
    void buildControls() override;
    void adjustScreen() override;
    void onYesClick();
};
