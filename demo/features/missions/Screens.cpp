#include "demo/play/Screens.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/mission/BigGateSelectLayer.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SRewardLayer.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/mission/result/ShowUnlockTipView.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/ui/items/commonSettleLayer.h"
#include "Classes/ui/items/popupClothesDetail.h"
#include "demo/features/missions/Outfit.h"
#include "demo/play/Playtester.h"

namespace {

void takeUp(int chapter, int mission) {
    me().takeUpMission(chapter, mission);
    me().fittingRoomSex = MyTools::getSelfSex();
}

Steps graded(std::set<int> outfit) {
    return [outfit](Playtester& tester) {
        sendOutfit(2, 4, outfit);
        tester.waitFor("showTimeScene");
    };
}

void showRecommended() {
    takeUp(1001, 1);
    recommendClothLayer::open()->initClothInUsedState();
}

void showUnlockTip() {
    ShowUnlockTipView::open()->announceFeatures(ShowUnlockTipView::newFeatures([](int) { return 0; }));
}

const Screens screens{
    {"missions", [] { SelectMissionLayer::setSelectMissonLayerWithParameter(2, 3, MAIN_MISSION_TYPE); }},
    {"chapters", [] { BigGateSelectLayer::createBigGateSelectLayer(false); }},
    {"star-rewards", [] { SRewardLayer::createSRewardLayer(STAR_REWARD); }},
    {"recommended-clothes", showRecommended},
    {.name = "mission-passed", .open = graded({200'005, 200'022, 200'628, 200'662, 200'399}), .stays = true},
    {.name = "mission-failed", .open = graded({200'005, 200'335, 200'336}), .stays = true},
    {"items-received",
     [] {
         commonSettleLayer::addItems({201'668, 300'012, 400'003}, {1, 3, 20});
     },
     "tap outside; tap outside; tap outside"},
    {"item-card", [] { popupClothesDetail::showItemInfoById(200'660, CLOTHDETAIL_LAYER_GETWAY); }},
    {"unlock-tip", showUnlockTip, "wait 1.2; tap outside"},
};

}  // namespace

void sendOutfit(int chapter, int mission, const std::set<int>& clothIds) {
    takeUp(chapter, mission);
    missions().clernChangeClothTable();
    for (int id : clothIds)
        missions().addChangeClothInfo(ItemXMLManager::getInstance()->createClothItemObjectByItemId(id));
    server().CS_Mission_CheckPoint_Grade(chapter, mission, MAIN_MISSION_TYPE, clothIds);
}
