#include "Classes/room/people/player.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/room/people/playerAIObject.h"

namespace {

playerAIObject::Type driverType(int userId, bool inTown) {
    if (AvatarRules::isTownsperson(userId)) return playerAIObject::kWanderer;
    return AvatarRules::isCompanion(userId) && !inTown ? playerAIObject::kCompanion : playerAIObject::kInert;
}

}  // namespace

player* player::create(const std::string& fileName) {
    auto* avatar = make<player>();
    if (avatar) avatar->setPszFileName(fileName);
    return avatar;
}

void player::onEnter() {
    virtualPlayer::onEnter();
    if (driver_ || me().isNoviceWorld()) return;
    driver_ = playerAIObject::create(driverType(getUserID(), me().isPublicWorld()));
    addChild(driver_);
}
