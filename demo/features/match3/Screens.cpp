#include "demo/play/Screens.h"

#include "Classes/minigame/EliminationGameScene.h"
#include "engine/script/Binder.h"

namespace {

// The board lies above the way back. The overlay's layout is the star rewards' here, which would only be in the way.
Scene* matchThreeScene() {
    Scene* scene = EliminationGameScene::getScene();
    Node* game = scene->getChildByTag(EliminationGameLayer::kTag);
    game->setPositionY(director().getVisibleOrigin().y + 130);
    game->getChildren().back()->setVisible(false);
    return scene;
}

const Screens screens{
    {"match-three", "tap mainUI_activityIcon; tap activeUI_match; tap activeUI_go; see 返回"},
};

}  // namespace

BIND(demo) { module.function<&matchThreeScene>("matchThreeScene"); }
