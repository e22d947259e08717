#pragma once

#include "Classes/ui/Popup.h"

// What the two naming popups of the first play share.
class NamingPopup : public ModalPopup {
public:
    bool init() override;
    void destoryLayer() { close(); }

protected:
    explicit NamingPopup(const Place& place) : ModalPopup(place) {}
    virtual void accept() = 0;

    Ui panel_, box_;
};

// Names the housekeeper. The server's reply closes it; a tap beside it leaves her as she is.
class popupHouseKeeperName : public Popup<popupHouseKeeperName, NamingPopup> {
public:
    static constexpr Place kPlace{.tag = 1001, .z = 200, .dim = 0, .priority = -385};
    bool init() override;

private:
    void accept() override;
    void inputRandomName();
};

// Asks for the first name of a home, as a child of the home's display; without one it is called like the player. The
// server's reply closes it.
class popupInputHomeName : public Popup<popupInputHomeName, NamingPopup> {
public:
    static constexpr int kTag = 1002;
    static constexpr Place kPlace{.tag = kTag, .z = 200, .dim = 0, .priority = -385};
    bool init() override;

private:
    void accept() override;
    void delayOpenKeyBoard();
};
