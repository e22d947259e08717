// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "engine/scene/Scene.h"

Scene* FittingRoomScene::scene(int) {
    PENDING();
    return nullptr;
}
FittingRoomScene* FittingRoomScene::getFittingRoomScene() { return sceneChild<FittingRoomScene>(kTag); }
void FittingRoomScene::changeClothesSuccess(const std::vector<int>&, const std::vector<int>&, const std::vector<int>&) {
    PENDING();
}
void FittingRoomScene::setPaiZhaoMode(bool) { PENDING(); }
