#include "Classes/story/FittingRoomMissionManager_new.h"

#include <algorithm>

#include "Classes/avatar/room/AvatarRules.h"
#include "Classes/core/CommonUtils.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/LocalXml.h"
#include "Classes/room/RoomGrid.h"
#include "Classes/shop/vip/VIPManager.h"
#include "Classes/story/StoryRules.h"
#include "Classes/story/StoryTables.h"
#include "Classes/town/npcs/NPCManager.h"
#include "engine/base/Format.h"
#include "engine/io/Xml.h"

namespace {

MyTools& me() { return *MyTools::GetInstance(); }

// Where a task has left somebody; see MyTools::saveNewNpcXml().
struct SavedPlace {
    int userId, x, y, furnitureUid;
    bool cameLater;  // brought in by a step
};

std::vector<SavedPlace> readSavedPlaces() {
    LocalXml file(format("taskInfoNew%d.xml", MyTools::getSelfUserId()), "NPC");
    std::vector<SavedPlace> places;
    for (XmlRow item : XmlRow(file.root()).child(format("Workld%d", me().newRoomWorld).c_str()))
        places.push_back({item.number("ID"), item.number("X"), item.number("Y"), item.number("FurnitureUID"),
                          item.number("isExsit") == 0});
    return places;
}

void chooseHousekeeperClothes() {
    me().xx_myHouseKeeperClothes.clear();
    for (const ClothCopy& cloth :
         me().storyHouseClothes.empty() ? me().bag.wornByHousekeeper : me().storyHouseClothes) {
        logLine("管家衣服ID===%d", cloth.itemId);
        me().xx_myHouseKeeperClothes.push_back(cloth.itemId);
    }
}

void addCharacter(RoomUser character) {
    auto* npcs = NPCManager::getInstance();
    std::vector<int> clothIds;
    if (character.userId == AvatarRules::kHousekeeper)
        clothIds = me().xx_myHouseKeeperClothes;
    else
        npcs->get_npc_cloth(character.userId, clothIds);
    for (int id : clothIds) character.clothes.push_back({character.furnitureUid, id, kClothWorn});
    character.name = npcs->get_npc_name_by_id(character.userId);
    me().userListAdd(std::move(character));
}

void addCharacters(const std::vector<RoomUser>& listed) {
    const bool hasBegun = me().newRoomMission > 1 || (me().newRoomMission == 1 && me().isChangeBack);
    const auto saved = hasBegun ? readSavedPlaces() : std::vector<SavedPlace>();
    for (RoomUser character : listed) {
        if (auto place = std::ranges::find(saved, character.userId, &SavedPlace::userId); place != saved.end()) {
            character.x = place->x;
            character.y = place->y;
            character.furnitureUid = place->furnitureUid;
        }
        addCharacter(character);
    }
    for (const SavedPlace& place : saved) {
        const bool isPlayer = MyTools::isSelfUserId(place.userId);
        if (place.cameLater && !isPlayer) addCharacter({place.userId, place.x, place.y});
        if (!place.cameLater && isPlayer) me().mianPos = grid::tile(place.x, place.y);
    }
}

void addPlayer() {
    constexpr int kNowhere = 9999;  // the room puts the avatar on mianPos
    me().userListAdd({MyTools::getSelfUserId(), kNowhere, kNowhere, MyTools::getCCStringForKey("userNick"),
                      VIPManager::getInstance()->getVIPLevel(), me().titleId, me().bag.worn});
}

void furnish(int hutId) {
    me().cleanNowFurniture();
    me().sc_nowRoomScale = 0;
    if (CommonUtils::initRoomWithHutId(hutId)) me().sc_hutRoomName = me().sc_nowRoomName;
    me().sc_nowUserID = hutId;
    me().sc_nowRoomID = 1;
    me().sc_nowRoomPopularity = 0;
    me().cleanSCNowUserHouseKeeperClothesArr();
}

}  // namespace

void FittingRoomMissionManager_new::getMissionRoomDetail() {
    const auto found = StoryRoom::read(me().newRoomWorld, StoryRoom::IfMissing::Nothing);
    if (!found) logError("The story has no room %d", me().newRoomWorld);
    const StoryRoom room = found.value_or(StoryRoom());

    furnish(room.hutId);
    me().sc_nowRoomName = room.findTask(me().newRoomMission) ? room.name : "--------";
    me().visFurnitureList = room.hiddenFurniture;
    me().mianPos = room.start;

    me().userListClean();
    for (const StoryTask& task : room.tasks) me().sc_npc_tasksID.push_back(task.targetId);
    me().setNewNpcXml();
    chooseHousekeeperClothes();
    addCharacters(room.characters);
    addPlayer();
    if (me().newRoomWorld % 10 == 1 && me().newRecordMission == 1) me().isChangeBack = false;
}
