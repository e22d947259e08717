#include "Classes/core/player/Surroundings.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/io/Xml.h"

WORLD_TYPE Surroundings::getWorldType() const {
    if (isAreanWorld()) return WORLD_TYPE_AREAN;
    if (isMissionWorld()) return WORLD_TYPE_MISSION;
    if (isNPCRoomWorld()) return WORLD_TYPE_NPC_ROOM;
    if (isRoomWorld()) return WORLD_TYPE_ROOM;
    if (isPublicWorld()) return WORLD_TYPE_PUBLIC;
    if (isTingYuanWorld()) return WORLD_TYPE_TINGYUAN;
    return WORLD_TYPE_OTHER;
}

int Surroundings::getRoomSize() const { return std::clamp(sc_nowRoomScale, 0, kLargestRoom); }

bool Surroundings::furnish(int hutId) {
    const XmlTable huts("table/hut.xml");
    bool found = false;
    for (XmlRow hut : huts.root()) {
        if (hut.number("hutID") != hutId) continue;
        if (!std::exchange(found, true)) nowFurniture.clear();  // rows with one id add up
        sc_nowRoomScale = hut.number("RoomScale");
        sc_nowRoomName = sc_hutRoomName = hut.text("Dec");
        for (XmlRow piece : hut)
            addNowFurnitureLua(piece.number("UID"), piece.number("ID"), 1, piece.number("X"), piece.number("Y"),
                               piece.number("Orient"));
    }
    if (!found) {
        logWarning("There is no preset room %d in table/hut.xml", hutId);
        return false;
    }
    sc_nowUserID = kNpcOwner;
    sc_nowRoomID = 1;
    sc_nowRoomPopularity = 0;
    return true;
}

void Surroundings::addNowFurnitureLua(int uid, int itemId, int room, int x, int y, int ori) {
    nowFurniture.push_back({uid, itemId, room, x, y, ori});
}

void Surroundings::userListAdd(RoomUser user) {
    if (auto* known = findRoomUser(user.userId))
        *known = std::move(user);
    else
        roomUsers.push_back(std::move(user));
}

void Surroundings::userListDelete(int userId) {
    auto found = std::ranges::find(roomUsers, userId, &RoomUser::userId);
    if (found != roomUsers.end()) roomUsers.erase(found);
}

void Surroundings::userListClean() {
    roomUsers.clear();
    sc_npc_tasksID.clear();
}

RoomUser* Surroundings::findRoomUser(int userId) {
    auto found = std::ranges::find(roomUsers, userId, &RoomUser::userId);
    return found == roomUsers.end() ? nullptr : &*found;
}
