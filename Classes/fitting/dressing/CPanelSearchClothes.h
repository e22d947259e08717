#pragma once

#include <vector>

#include "Classes/ui/panels/CPanelBase.h"

// Asks for a part of a name or up to two styles; CSearchClothesProxy opens it and does the search.
class CPanelSearchClothes : public CPanelBase {
public:
    enum Kind { kAnyKind = 0, kByStyles = 1, kByName = 2 };

    CPanelSearchClothes() : CPanelBase("PanelShearchClothes") {}
    void setSearchTypeLimit(int kind);

    void buildControls() override;
    void adjustScreen() override;
    void onEnter() override;
    void onExit() override;
    void ccTouchEnded(Touch* touch) override;

private:
    void onSelPage(int kind);
    void onSelStyle(int code);
    void onSearchBtnClick();
    void onSearchCleanType();
    void markStyles();

    Ui name_;
    int kind_ = kByStyles, limit_ = kAnyKind;
    std::vector<int> styles_;
};
