#include "Classes/mission/result/ShowUnlockTipView.h"

#include "Classes/core/player/UnLockManager.h"
#include "Classes/guide/NoviceGuideManager.h"
#include "engine/scene/Action.h"

std::vector<ShowUnlockTipView::Feature> ShowUnlockTipView::newFeatures(const std::function<int(int)>& valueOf) {
    std::vector<Feature> features{{"UnLock_Garden", 9, 1, 109, "ui/iconUI/iconUI_gardenBTN_2.png"},
                                  {"UnLock_Arena", 4, 0, 104, "ui/mainUI/mainUI_arenaIcon.png"},
                                  {"UnLock_Home", 12, 0, 112, "ui/mainUI/mainUI_homeIcon.png"},
                                  {"UnLock_ClothesFeed", 0, 0, 101, "ui/tailorUI/tailorUI_clothesFeed.png"},
                                  {"UnLock_Like", 13, 0, 113, "ui/mainUI/mainUI_likeIcon.png"}};
    std::erase_if(features, [&](const Feature& feature) {
        const bool guided = feature.guide != 0 && valueOf(feature.guide) > feature.guideUntouched;
        return !UnLockManager::getInstance()->isLockUnLocked(feature.lock) || guided || valueOf(feature.tip) != 0;
    });
    return features;
}

bool ShowUnlockTipView::init() {
    scheduleOnce(method(this, &ShowUnlockTipView::canRemove), 1.13f);
    return true;
}

void ShowUnlockTipView::initUI(int) {
    announceFeatures(
        newFeatures([](int point) { return NoviceGuideManager::getInstance()->getLocalModelCheckPoint(point); }));
}

void ShowUnlockTipView::announceFeatures(const std::vector<Feature>& features) {
    using namespace act;
    if (features.empty()) return close();
    ui().addSprite("picture/unlockNewFunction_TXT.png", {320, 0})
        .opacity(0)
        .z(50)
        .run(sequence({spawn({moveTo(0.2f, {320, 488}), fadeIn(0.2f)}), moveTo(0.05f, {320, 468})}));

    Point at(370 - 50 * static_cast<float>(features.size()), 568);
    for (const Feature& feature : features) {
        NoviceGuideManager::getInstance()->setModelCheckPoint(feature.tip);
        ui().addSprite(feature.icon, at)
            .z(100)
            .opacity(0)
            .scale(4)
            .run(sequence({spawn({scaleTo(0.25f, 0.8f), fadeIn(0.25f)}), scaleTo(0.125f, 1)}));
        ui().addArmature("huodejiangliguangxiao", at)
            .hide()
            .scale(0.25f)
            .run(sequence({delay(0.25f), show(), scaleTo(0.125f, 0.5f), scaleTo(0.125f, 0.45f)}));
        at.x += 100;
    }
}

bool ShowUnlockTipView::ccTouchBegan(Touch*) {
    if (removable_) close();
    return true;
}
