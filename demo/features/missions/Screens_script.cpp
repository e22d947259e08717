// The demo's scripts keep the best outfit and open the result scene; the library gives them no name for either.
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/result/showTimeScene.h"
#include "engine/script/Binder.h"

namespace {

// Rewards: "item/count;item/count".
void showResult(int score, int grade, const std::string& rewards, int exp, int gold) {
    if (auto* room = FittingRoomScene::getFittingRoomScene()) room->saveHighScoreInfo(score);
    std::vector<int> itemIds, counts;
    MissionManager::splitItemString(rewards, itemIds, counts);
    showTimeScene::createShowTimeScene(score, grade, itemIds, counts, exp, gold);
}

}  // namespace

BIND(demo) {
    module.type<showTimeScene>("showTimeScene", base<heroShowLayer>).function<&showResult>("createShowTimeScene");
}
