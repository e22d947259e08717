#pragma once

#include "Classes/social/profiles/Chooser.h"

// Chooses among all titles, which the player's small figure tries on. The server refuses those that aren't owned.
class titleChangeNew : public Popup<titleChangeNew, Chooser> {
public:
    static constexpr Place kPlace{.tag = kTag, .z = 111, .priority = -512};

    titleChangeNew() : Popup(kTitles) {}
    bool init() override;
    void refreshLayer() override;

private:
    void fillRow(Ui item, int id);
    void BtnSelect(int id) override;
    void showFigure();
    void describe(int id);

    Ui preview_;
};
