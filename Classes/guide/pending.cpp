// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/guide/NoviceGuideManager.h"
#include "Classes/guide/SystemNoticeManager.h"
#include "Classes/guide/popupInputHomeName.h"

static const AtLogout freeSystemNoticeManager(LogoutStep::SystemNoticeManager, &SystemNoticeManager::destoryInstance);
static const Hook reportHolding(&Hooks::itemWasHeld, [] {
    auto* guide = NoviceGuideManager::getInstance();
    if (MyTools::GetInstance()->fittingRoomWorld == 1 && guide->getLocalCheckPoint() == 5 &&
        guide->getSmallCheckPoint() == 24)
        TalkingDataManager::onCustomEvent("System_Guide", "Guide_TouchEvent", "Guide_4");
});

NoviceGuideManager* NoviceGuideManager::getInstance() {
    static NoviceGuideManager instance;
    return &instance;
}
int NoviceGuideManager::getLocalModelCheckPoint(int) const {
    PENDING();
    return 0;
}
int NoviceGuideManager::getLocalCheckPoint() const {
    PENDING();
    return 0;
}
void NoviceGuideManager::setModelCheckPoint(int) { PENDING(); }
void NoviceGuideManager::getFreeClothesFromClothesMake() { PENDING(); }
void NoviceGuideManager::showUnlockTip(Node*) { PENDING(); }
double NoviceGuideManager::getSmallCheckPoint() const {
    PENDING();
    return 0;
}

SystemNoticeManager* SystemNoticeManager::getInstance() {
    static SystemNoticeManager instance;
    return &instance;
}
void SystemNoticeManager::destoryInstance() { PENDING(); }
void SystemNoticeManager::resetNeedShow() { PENDING(); }
void SystemNoticeManager::checkShowBoard() { PENDING(); }

void popupInputHomeName::destoryLayer() { PENDING(); }

void NoviceGuideManager::createLayer(double, float, float, float, bool) { PENDING(); }
void NoviceGuideManager::resetGuidePostion(Node*, float) { PENDING(); }
