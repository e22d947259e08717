// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/fitting/FittingRoomScene.h"
#include "Classes/fitting/GetItemManager.h"
#include "Classes/fitting/MakeUpCloth.h"
#include "Classes/fitting/backPackLayer.h"
#include "Classes/fitting/clothGetTips.h"

void backPackLayer::createBackPackLayer() { PENDING(); }

clothGetTips* clothGetTips::create() {
    PENDING();
    return nullptr;
}
void clothGetTips::setClothId(int) { PENDING(); }

Scene* FittingRoomScene::scene(int) {
    PENDING();
    return nullptr;
}
void FittingRoomScene::changeClothesSuccess(const std::vector<int>&, const std::vector<int>&, const std::vector<int>&) {
    PENDING();
}

void FittingRoomScene::setPaiZhaoMode(bool) { PENDING(); }

GetItemManager* GetItemManager::getInstance() {
    static GetItemManager instance;
    return &instance;
}

MakeUpCloth* MakeUpCloth::createMakeUpCloth() {
    PENDING();
    return nullptr;
}
MakeUpCloth* MakeUpCloth::getMakeUpCloth() {
    PENDING();
    return nullptr;
}
void MakeUpCloth::ceateLayerWithIdAndType(int, int) { PENDING(); }
void MakeUpCloth::judgeDressUpClothAfterChangeColor(int) { PENDING(); }
void MakeUpCloth::initMakeUpLayerWithClothId(int) { PENDING(); }
void MakeUpCloth::initAdvanceLayerWithClothId(int) { PENDING(); }
void MakeUpCloth::initChangeColorWithClothId(int) { PENDING(); }
void MakeUpCloth::ChangeFunctionState(int) { PENDING(); }
void MakeUpCloth::BtnResolve(Node*, ControlEvent) { PENDING(); }
void MakeUpCloth::produceSucceed(const std::vector<strMyToolItem>&, MAKEUP_TYPE) { PENDING(); }
