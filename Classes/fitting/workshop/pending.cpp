// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/Hooks.h"
#include "Classes/fitting/workshop/GetItemManager.h"
#include "Classes/fitting/workshop/MakeUpCloth.h"
#include "Classes/fitting/workshop/backPackLayer.h"
#include "Classes/fitting/workshop/clothGetTips.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Control.h"

static const Hook showSources(&Hooks::showItemSources, [](int itemId) {
    auto* scene = director().getRunningScene();
    auto* card = scene ? clothGetTips::create() : nullptr;
    if (!card) return;
    scene->addChild(card, 210);
    card->setClothId(itemId);
});
static const Hook decompose(&Hooks::decomposeChosenClothes, [](Node* sender) {
    if (auto* workshop = MakeUpCloth::getMakeUpCloth()) workshop->BtnResolve(sender, ControlEvent::UpInside);
});

void backPackLayer::createBackPackLayer() { PENDING(); }

clothGetTips* clothGetTips::create() {
    PENDING();
    return nullptr;
}
void clothGetTips::setItemId(int) { PENDING(); }
void clothGetTips::showClothGetLayer() { PENDING(); }
void clothGetTips::setClothId(int) { PENDING(); }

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
