// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/friends/FriendsLayer.h"

int FriendsTableCell::getUserID() const {
    PENDING();
    return 0;
}
void FriendsTableCell::setSendPowerCooldownTime(int) { PENDING(); }

FriendsLayer* FriendsLayer::create(int) {
    PENDING();
    return nullptr;
}
void FriendsLayer::refreshNowTable() { PENDING(); }
void FriendsLayer::manageFriends() { PENDING(); }
void FriendsLayer::refreshRecommandIconSuccess(int, int) { PENDING(); }
TableView* FriendsLayer::getTable() const {
    PENDING();
    return nullptr;
}
bool FriendsLayer::bNeedOpen = false;
