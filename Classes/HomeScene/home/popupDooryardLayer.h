#pragma once

#include <map>
#include <string>

#include "Classes/ui/Popup.h"

struct HOMEINFO {
    int roomId = 0;
    std::string name;
    int password = 0;
    int popularity = 0;
    int scale = 0;
};

// The five rooms of the home that is shown: to go to one, and for the owner to buy or name one.
class popupDooryardLayer : public Popup<popupDooryardLayer> {
public:
    static constexpr int kTag = 119;
    static constexpr Place kPlace{.tag = kTag};

    bool init() override;
    void addDooryardInfo(const HOMEINFO& room);  // a known room stays as it is
    void resetRoomName(int room, const std::string& name);
    const HOMEINFO* getRoomInfo(int room) const;
    void resetDooryardInfo() { roomInfoMap_.clear(); }
    void refreshView();  // the locks

private:
    void setRoomName();
    void setAniPosition(int room);
    void chooseRoom(int room);
    void runToSetting();

    Ui root_, miniFigure_;
    bool settingMode_ = false;
    std::map<int, HOMEINFO> roomInfoMap_;
};
