#include "Classes/social/friends/Relations.h"

#include <algorithm>

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "engine/base/Format.h"

Friend* findFriend(int userId) {
    auto& friends = MyTools::GetInstance()->friends;
    auto found = std::ranges::find(friends, userId, &Friend::userId);
    return found == friends.end() ? nullptr : &*found;
}

void visitHomeOf(int userId) {
    constexpr int kRoomSize = 18;
    if (const auto* host = playerInfoDat::getInstance()->getPlayerInfoByUserId(userId))
        EXTestZoomControllerLayer::enterRoom(userId, host->default_room_id, "", kRoomSize, 0, 0);
}

void reportFriendship(int button) {
    TalkingDataManager::onCustomEvent("System_Friendship", "Friendship_TouchEvent", format("Friendship_%d", button));
}
