#include "Classes/avatar/room/player.h"

#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/avatar/room/playerAIObject.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/Privileges.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/shop/vip/CBuyProxy.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "engine/scene/Scene.h"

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
    const MyTools* tools = MyTools::GetInstance();
    if (driver_ || tools->isNoviceWorld()) return;
    driver_ = playerAIObject::create(driverType(getUserID(), tools->isPublicWorld()));
    addChild(driver_);
}

void player::playAnimationDaKaiMianBan(Object* sender) {
    const MyTools* tools = MyTools::GetInstance();
    if (!getTheGame()) return;
    if (tools->isPublicWorld()) return tapInTown();
    if (tools->isOwnRoom()) return showScriptModule("BBS", "window");
    if (auto* hud = sceneChild<uiLayer>(uiLayer::kTag)) hud->addPopularity(sender);
    if (virtualPlayer* housekeeper = getTheGame()->getHouseKeeper()) housekeeper->removeButton();
}

// The player's own bubble is a shovel, those of the others ask for a high five.
void player::tapInTown() {
    if (!isSelf()) {
        if (virtualPlayer* own = getTheGame()->getPlayer1()) own->followOnOwnOrder(*this);
        return;
    }
    const auto* town = PublicMapManager::getInstance();
    if (town->nearDigPoint == Point(-1, -1)) return;
    if (town->todayDigNumber < 1)
        CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_PUBLIC_SCENE_DIG);
    else
        playerLogic(town->nearDigPoint, nullptr, true);
}
