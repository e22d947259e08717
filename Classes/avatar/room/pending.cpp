// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/avatar/room/player.h"
#include "Classes/avatar/room/virtualPlayer.h"

void player::sendDigCMDToServerSuccess(int, int, int, int, const std::vector<int>&, const std::vector<int>&) {
    PENDING();
}

void virtualPlayer::netCallbackPlayerLogic(Point, groundItem*, bool) { PENDING(); }
void virtualPlayer::otherFollowPlayer(virtualPlayer*) { PENDING(); }
void virtualPlayer::setClothesData(const std::vector<int>&, const std::vector<int>&, const std::vector<int>&) {
    PENDING();
}
void virtualPlayer::setHouseKeeperClothesData(const std::vector<int>&) { PENDING(); }
void virtualPlayer::playAnimationZuoXia(Node*, Integer*) { PENDING(); }
void virtualPlayer::playAnimationShuiJiao(Node*, Integer*) { PENDING(); }
void virtualPlayer::playAnimationXiZao(Node*, Integer*) { PENDING(); }
void virtualPlayer::playAnimationHuXi() { PENDING(); }
void virtualPlayer::playAnimationGaoXing() { PENDING(); }
void virtualPlayer::playAnimationJiZhang(int) { PENDING(); }
void virtualPlayer::showMoneyAdd(int) { PENDING(); }
void virtualPlayer::showHeartAdd() { PENDING(); }
void virtualPlayer::showDialog(const std::string&, float) { PENDING(); }
void virtualPlayer::refreshZOrder() { PENDING(); }
std::string virtualPlayer::getZouLuZhengmian() const {
    PENDING();
    return {};
}
std::string virtualPlayer::getZouluBeimian() const {
    PENDING();
    return {};
}
Armature* virtualPlayer::getSkeleton() const {
    PENDING();
    return nullptr;
}

Armature* virtualPlayer::getShownSkeleton() const {
    PENDING();
    return nullptr;
}
bool virtualPlayer::isInFurniturePose() const {
    PENDING();
    return false;
}
void virtualPlayer::playerLogic(Point, groundItem*, bool) { PENDING(); }
void virtualPlayer::showButton(const std::string&) { PENDING(); }
