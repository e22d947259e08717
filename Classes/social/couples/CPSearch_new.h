#pragma once

#include "Classes/social/couples/LabelPicker.h"
#include "engine/ui/EditBox.h"

// Searches for a partner: by labels, or by account or nickname.
class CPSearch_new : public Popup<CPSearch_new, LabelPicker>, public EditBoxDelegate {
public:
    static constexpr int kTag = 489;
    static constexpr Place kPlace{.tag = kTag, .z = 111, .priority = -435};

    bool init() override;
    void editBoxEditingDidBegin(EditBox*) override { input_.text(""); }

private:
    void onSignBtn();
    void onAccurateBtn();
    void BtnsetSearchMode();
    void BtnSignSearch();
    void BtnAccurateSearch();
    void showMode();

    Ui input_;
    bool byId_ = false;
};
