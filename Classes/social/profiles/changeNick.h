#pragma once

#include "Classes/ui/Popup.h"

// Asks for a new nickname: the player's, or else the housekeeper's. The server's reply closes it.
class changeNick : public Popup<changeNick> {
public:
    static constexpr int kTag = 303;
    static constexpr Place kPlace{.tag = kTag, .z = 111, .priority = -512};

    explicit changeNick(bool ofPlayer) : ofPlayer_(ofPlayer) {}
    bool init() override;
    void onEnter() override;

private:
    std::string storedNick() const;
    void BtnEnsure();

    bool ofPlayer_;
    Ui input_;
};
