#include "Classes/HomeScene/home/popupDooryardLayer.h"

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/HomeScene/home/popupBuyRoom.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Lookup.h"
#include "Classes/core/util/OneLine.h"
#include "Classes/room/people/SmallFigure.h"
#include "Classes/ui/tipS.h"
#include "engine/anim/Armature.h"

namespace {

constexpr int kRooms = 5, kSetting = 6, kTitle = 7, kForeground = 10, kFirstName = 16, kFrame = 100;
constexpr Tags kMarker{1}, kLock{2, 1}, kCover{2, 2};  // of a room's slot
constexpr Point kFigurePlaces[kRooms] = {{0, -277}, {182, -277}, {-176, -277}, {0, -110}, {182, -110}};

// Why that room can't be chosen; empty when it can.
std::string objectionTo(int room, bool setting) {
    const int open = me().sc_nowUserUnlockedRoom;
    if (setting) return room > open ? text("popupDooryardLayer_tipNoOpen") : "";
    if (home::isOwn() && room > open + 1) return text("popupDooryardLayer_pleaseOpenRoom", open + 1);
    if (!home::isOwn() && room > open) return text("popupDooryardLayer_notUnlockRoom");
    return room == me().sc_nowRoomID ? text("popupDooryardLayer_haveInRoom") : "";
}

}  // namespace

bool popupDooryardLayer::init() {
    root_ = showLayout("houseMakeNode");
    closeOutside(root_[kFrame]);
    root_[kTitle]
        .text(text("popupDooryardLayer_title", oneLine(me().sc_nowRoomUserName, kLongestName)))
        .fontSize(20)
        .color(ink::kTaupe)
        .stroke(ink::kCream, 1);
    root_[kSetting].show(home::isOwn()).onTap([this] { runToSetting(); });
    root_[kForeground].z(10);

    if (auto* figure = Armature::create(SmallFigure::kFront)) {
        SmallFigure::dress(figure, me().bag.worn);
        miniFigure_ = root_.add(figure).play("huxi").scale(0.5f).anchor(0.5f, 0).z(2);
    }
    for (int room = 1; room <= kRooms; ++room) {
        root_[room][kCover].zooms(false).onTap([=, this] { chooseRoom(room); });
        root_[room][kMarker].hide();
    }
    refreshView();
    setAniPosition(me().sc_nowRoomID);
    return true;
}

void popupDooryardLayer::addDooryardInfo(const HOMEINFO& room) {
    roomInfoMap_.emplace(room.roomId, room);
    logLine("room id: %d, room name %s", room.roomId, room.name);
    setRoomName();
}

void popupDooryardLayer::resetRoomName(int room, const std::string& name) {
    if (auto known = roomInfoMap_.find(room); known != roomInfoMap_.end()) known->second.name = name;
    setRoomName();
}

const HOMEINFO* popupDooryardLayer::getRoomInfo(int room) const { return findValue(roomInfoMap_, room); }

void popupDooryardLayer::setRoomName() {
    for (int room = 1; room <= kRooms; ++room) {
        const HOMEINFO* known = getRoomInfo(room);
        root_[kFirstName + room - 1]
            .text(known ? oneLine(known->name, kLongestRoomName) : text("popupDooryardLayer_notOpen"))
            .fit({170, 40});
    }
}

void popupDooryardLayer::refreshView() {
    for (int room = 1; room <= kRooms; ++room) {
        const bool locked = room > me().sc_nowUserUnlockedRoom;
        root_[room][kCover].opacity(locked ? 255 : 0);
        root_[room][kLock].show(locked);
    }
}

void popupDooryardLayer::setAniPosition(int room) {
    if (room < 1 || room > kRooms) return;
    miniFigure_.at(kFigurePlaces[room - 1]);
    for (int slot = 1; slot <= kRooms; ++slot) root_[slot][kMarker].show(slot == room);
}

void popupDooryardLayer::chooseRoom(int room) {
    if (const std::string objection = objectionTo(room, settingMode_); !objection.empty()) {
        tipS::create(objection);
    } else if (!popupBuyRoom::find()) {
        const HOMEINFO* known = getRoomInfo(room);
        ui().add(popupBuyRoom::create(room, settingMode_, known ? known->name : me().sc_nowRoomName,
                                      known ? known->password : 0))
            .tag(room);
    }
}

void popupDooryardLayer::runToSetting() {
    settingMode_ = !settingMode_;
    root_[kSetting].picture(settingMode_ ? "ui/iconUI/iconUI_saveIcon.png" : "ui/iconUI/iconUI_setIcon.png");
    miniFigure_.show(!settingMode_);
}
