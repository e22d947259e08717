#pragma once

#include "Classes/social/couples/LabelPicker.h"

// Edits the labels that describe the player.
class CPAddSign : public Popup<CPAddSign, LabelPicker> {
public:
    static constexpr int kTag = 488;
    static constexpr Place kPlace{.tag = kTag, .z = 110, .priority = -425};

    bool init() override;
    void saveAndExit();

private:
    void BtnAddSign();  // it closes when the server has agreed
};
