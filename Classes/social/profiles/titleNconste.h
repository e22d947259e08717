#pragma once

#include "Classes/social/profiles/Chooser.h"

// Chooses a constellation, or one of the owned titles.
class titleNconste : public Popup<titleNconste, Chooser> {
public:
    static constexpr Place kPlace{.tag = kTag, .z = 111, .priority = -512};

    explicit titleNconste(int mode) : Popup(mode) {}
    bool init() override;
    void refreshLayer() override;

private:
    void fillRow(Ui item, int id);
};
