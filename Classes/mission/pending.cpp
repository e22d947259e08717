// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/GameEventListener.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/mission/BossManager.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SRewardLayer.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/mission/commonSettleLayer.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/ui/items/newRewardLayer.h"

static const AtLogout freeMissionManager(LogoutStep::MissionManager, &MissionManager::destoryInstance);
static const AtLogout freeBossManager(LogoutStep::BossManager, &BossManager::destoryInstance);
static const AfterLogin fetch(LoginStep::MissionManager,
                              [] { MissionManager::getInstance()->sendAllMissionKeyToServer(); });
static const Hook showReward(&Hooks::showReward, &commonSettleLayer::addItems);
static const Hook tellPassed(&Hooks::isMissionPassed, [](int gate, int mission, int type) {
    return MissionManager::getInstance()->isThroughMission(gate, mission, type);
});
static const Hook tellName(&Hooks::missionName, [](int gate, int mission, int type) {
    auto* missions = MissionManager::getInstance();
    return missions->isMissionExist(gate, mission, type) ? std::optional(missions->getMissionName(gate, mission, type))
                                                         : std::nullopt;
});
static const OnCommonData gates(COMMON_DATA_BIG_GATE_INFO, [] {
    MissionManager::getInstance()->setMissionFromServerFlag(true);
    GameEventListener::getInstance()->dispatcherEvent("MISSION_INFO_CHANGE");
    SRewardLayer::reloadTableView();
    MissionManager::getInstance()->checkBigGateOpenFlag();
});
static const OnCommonData openMissions(COMMON_DATA_MISSION_OPEN,
                                       [] { MissionManager::getInstance()->checkBigGateOpenFlag(); });
static const OnCommonData recommended(COMMON_DATA_RECOMMEND_CLOTHES, [] {
    if (auto* layer = recommendClothLayer::getRecommendClothLayer()) layer->netCallBackCreateView();
});

void BossManager::destoryInstance() { PENDING(); }

// Until the settlement is built, the plain list shows what came in.
void commonSettleLayer::addItems(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    newRewardLayer::showRewardItem(itemIds, counts);
}
void commonSettleLayer::addItem(int itemId, int count) { addItems({itemId}, {count}); }
commonSettleLayer* commonSettleLayer::getCommonSettleLayer() {
    PENDING();
    return nullptr;
}
commonSettleLayer* commonSettleLayer::create() {
    PENDING();
    return nullptr;
}
void commonSettleLayer::addSettleData(const std::vector<int>&, const std::vector<int>&) { PENDING(); }
void commonSettleLayer::setDestoryLayerCb(const Method<Object*>&) { PENDING(); }

MissionManager* MissionManager::getInstance() {
    static MissionManager instance;
    return &instance;
}
void MissionManager::destoryInstance() { PENDING(); }
bool MissionManager::isMissionExist(int, int, int) const {
    PENDING();
    return false;
}
bool MissionManager::isMissionOpen(int, int, int) const {
    PENDING();
    return false;
}
bool MissionManager::isThroughMission(int, int, int) const {
    PENDING();
    return false;
}
bool MissionManager::isBigGateThroughed(int) const {
    PENDING();
    return false;
}
std::string MissionManager::getMissionName(int, int, int) const {
    PENDING();
    return {};
}
int MissionManager::getCurrentWorld(int) const {
    PENDING();
    return 0;
}
void MissionManager::setGateType(int) { PENDING(); }
void MissionManager::setrecordGateId(int) { PENDING(); }
void MissionManager::setrecordMissionId(int) { PENDING(); }
void MissionManager::setrecordMissionType(int) { PENDING(); }
void MissionManager::setMissionFromServerFlag(bool, int) { PENDING(); }
void MissionManager::checkBigGateOpenFlag() { PENDING(); }
void MissionManager::sendAllMissionKeyToServer() { PENDING(); }
void MissionManager::sendMissionKeyToServer(int) { PENDING(); }
void MissionManager::insetMissionValueToMap(int, int) { PENDING(); }
void MissionManager::setThroughRewardReceivedFlag(int, int, int) { PENDING(); }
void MissionManager::fixSRewardInfo(int, int) { PENDING(); }

recommendClothLayer* recommendClothLayer::getRecommendClothLayer() {
    PENDING();
    return nullptr;
}
void recommendClothLayer::refreshTableView() { PENDING(); }
void recommendClothLayer::netCallBackCreateView() { PENDING(); }

void SelectMissionLayer::resetRecordData() { PENDING(); }
void SelectMissionLayer::setSelectMissonLayerWithParameter(int, int, int) { PENDING(); }

void SRewardLayer::reloadTableView() { PENDING(); }
