#pragma once

#include <string>

#include "Classes/ui/Popup.h"

// What becomes of a room that was chosen in the list: it is named, bought or gone to.
class popupBuyRoom : public Popup<popupBuyRoom> {
public:
    static constexpr Place kPlace{};

    popupBuyRoom(int room, bool editing, std::string name, int password)
        : room_(room), editing_(editing), name_(std::move(name)), password_(password) {}
    bool init() override;

private:
    Ui showCard(const char* title, const std::string& preview, const Ui::Tap& accept);
    void showEditView();
    void showBuyView();
    void showMoveView();
    void setDefaultRoom(bool isDefault);
    void saveSettings();

    int room_;
    bool editing_;
    std::string name_;
    int password_;  // which a new name leaves as it is; 0: none
    bool isDefaultRoom_ = false;
    Ui settings_;
};
