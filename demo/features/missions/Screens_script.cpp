// The demo's scripts open the result scene, for which the library gives them no name.
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/result/showTimeScene.h"
#include "engine/script/Binder.h"

namespace {

// Rewards: "item/count;item/count".
void showResult(int score, int grade, const std::string& rewards, int exp, int gold) {
    std::vector<int> itemIds, counts;
    MissionManager::splitItemString(rewards, itemIds, counts);
    showTimeScene::createShowTimeScene(score, grade, itemIds, counts, exp, gold);
}

}  // namespace

BIND(demo) {
    module.type<showTimeScene>("showTimeScene", base<heroShowLayer>).function<&showResult>("createShowTimeScene");
}
