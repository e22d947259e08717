#pragma once

#include <string>

#include "Classes/ui/Popup.h"
#include "engine/ui/EditBox.h"

enum PASSWORDTYPE : int {
    PASSWORDTYPE_SEARCH_HOME = 1,    // a player's id: into their first room
    PASSWORDTYPE_OWN_ROOM = 2,       // name and password of the player's own
    PASSWORDTYPE_LOCKED_ROOM = 3,    // the password of the room that was last asked for
    PASSWORDTYPE_SEARCH_PLAYER = 4,  // a player's id: their profile
};

// The number pad. The server's reply closes it when it has set the player's own room.
class popupSearchIDLayer : public Popup<popupSearchIDLayer>, private EditBoxDelegate {
public:
    static constexpr Place kPlace{.tag = 118, .z = 400, .priority = -484};

    // These two ask the scripts.
    static popupSearchIDLayer* createPopupSearchIDLayer(int kind);
    static void destoryPopupSearchIDLayer();
    static popupSearchIDLayer* getPopupSearchIDLayer() { return find(); }
    static void storeLock(int room, bool on);  // of the player's own, as the server has it

    bool init() override;
    void setLayerType(int kind);
    void destoryLayer() { close(); }

private:
    void editBoxEditingDidBegin(EditBox* box) override;
    void editBoxTextChanged(EditBox*, const std::string& name) override { roomNameText_ = name; }

    void BtnNum(int key);
    void setTitle(const char* key);
    void showOwnRoom();
    void setPassWordType();
    void setPassWordOpen();
    void SelectNum(int digit);
    void BtnDeleteSearch();
    void BtnEnsureSearch();
    void saveOwnRoom(int password);
    void showDigits();
    bool takesPassword() const { return kind_ == PASSWORDTYPE_OWN_ROOM || kind_ == PASSWORDTYPE_LOCKED_ROOM; }

    Ui root_;
    int kind_ = PASSWORDTYPE_SEARCH_HOME;
    std::string digits_;
    bool passwordOpen_ = false;
    std::string roomNameText_;  // empty: the name stays
};
