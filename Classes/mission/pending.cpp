// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/mission/SRewardLayer.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/mission/commonSettleLayer.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/ui/items/newRewardLayer.h"

static const Hook showReward(&Hooks::showReward, &commonSettleLayer::addItems);
static const OnCommonData recommended(COMMON_DATA_RECOMMEND_CLOTHES, [] {
    if (auto* layer = recommendClothLayer::getRecommendClothLayer()) layer->netCallBackCreateView();
});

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

recommendClothLayer* recommendClothLayer::getRecommendClothLayer() {
    PENDING();
    return nullptr;
}
void recommendClothLayer::refreshTableView() { PENDING(); }
void recommendClothLayer::netCallBackCreateView() { PENDING(); }

void SelectMissionLayer::resetRecordData() { PENDING(); }
void SelectMissionLayer::setSelectMissonLayerWithParameter(int, int, int) { PENDING(); }

void SRewardLayer::reloadTableView() { PENDING(); }
