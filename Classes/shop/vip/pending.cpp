// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/shop/vip/CBuyProxy.h"
#include "Classes/shop/vip/VIPManager.h"

static const AtLogout freeVIPManager(LogoutStep::VIPManager, &VIPManager::destoryInstance);
static const Hook tellLevel(&Hooks::vipLevel, [] { return VIPManager::getInstance()->getVIPLevel(); });
static const Hook showPrivileges(&Hooks::showVipPrivileges,
                                 [] { VIPManager::getInstance()->createVIPLayer(VIPLAYER_DETAIL); });
static const Hook offerMoney(&Hooks::offerToBuy, [](int itemId) {
    if (itemId == kDiamondItem) VIPManager::getInstance()->createVIPLayer(VIPLAYER_MAIN);
    if (itemId == kGoldItem) CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_BUYGOLD);
});
static const Hook offerUses(&Hooks::offerMoreUses,
                            [](int privilege) { CBuyProxy::getInstancePtr()->openPanel(privilege); });
static const Hook offerTries(&Hooks::offerMoreTries, [] {
    const MyTools* player = MyTools::GetInstance();
    CBuyProxy* shop = CBuyProxy::getInstancePtr();
    shop->setgateId(player->fittingRoomWorld);
    shop->setmissionId(player->fittingRoomMission);
    shop->setmissionType(player->fittingRoomType);
    shop->openPanel(VIP_RESTRICTION_ELITETIME);
});

void CBuyProxy::openPanel(int) { PENDING(); }

VIPManager* VIPManager::getInstance() {
    static VIPManager instance;
    return &instance;
}
void VIPManager::destoryInstance() { PENDING(); }
int VIPManager::getVIPLevel() const {
    PENDING();
    return 0;
}
int VIPManager::getVIPLevel(int) const {
    PENDING();
    return 0;
}
int VIPManager::getVIPLevelForChallengeTen() const {
    PENDING();
    return 0;
}
int VIPManager::getTotalDiamond() const {
    PENDING();
    return 0;
}
void VIPManager::setTotalDiamond(int) { PENDING(); }
void VIPManager::getCommonDataFromServer() { PENDING(); }
const PayInfo* VIPManager::getPayInfo(int) const {
    PENDING();
    return nullptr;
}
Layer* VIPManager::createVIPLayer(int) {
    PENDING();
    return nullptr;
}
