// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/mission/BossManager.h"
#include "Classes/mission/DailyMissionLayer.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SRewardLayer.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/mission/commonSettleLayer.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/ui/newRewardLayer.h"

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

DailyMissionLayer* DailyMissionLayer::create() {
    PENDING();
    return nullptr;
}
void DailyMissionLayer::setSelectTab(int) { PENDING(); }
void DailyMissionLayer::showCpLayer() { PENDING(); }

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
