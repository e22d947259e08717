#pragma once

#include "Classes/ui/Popup.h"
#include "engine/ui/EditBox.h"

// Asks for a nickname or a user id, and shows that player's profile.
class FriendsSearch : public Popup<FriendsSearch>, public EditBoxDelegate {
public:
    static constexpr Place kPlace{.tag = 489, .z = 200, .priority = -563};

    bool init() override;
    void editBoxEditingDidBegin(EditBox* box) override { box->setText(""); }

private:
    void BtnAccurateSearch();
    void BtnsetSearchMode();
    void showMode();

    bool byId_ = false;
    Ui buttons_, input_;
};
