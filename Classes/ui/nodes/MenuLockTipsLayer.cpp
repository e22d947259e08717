#include "Classes/ui/nodes/MenuLockTipsLayer.h"

#include <algorithm>

#include "Classes/ui/CommonUtils.h"
#include "engine/draw/DigitLabel.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"

bool MenuLockTipsLayer::init() {
    auto* plate = NineSlice::create("ui/homeUI/homeUI_dialogBG.png");
    if (!plate) return false;
    plate->setPosition(director().getVisibleOrigin() + director().getVisibleSize().middle());
    addChild(plate, 100, 100);

    auto* digits = CommonUtils::createLabelAtlasWithString(6, plate, {}, format("%d-%d", chapter_, checkpoint_), 1,
                                                           {1, 0.5f}, 0.8f);
    Size left = digits->getContentSize(), right;
    auto* icon = Sprite::create("ui/commonUI/commonUI_unlockNPC.png");
    if (icon) {
        icon->setAnchor(0, 0.5f);
        plate->addChild(icon, 1, 2);
        right = icon->getContentSize();
    }
    constexpr float kGap = 4;
    Size size(left.width + kGap + right.width + 80, std::max(left.height, right.height) + 50);
    plate->setPreferredSize(size);
    float border = size.width / 2 + (left.width - right.width) / 2;
    digits->setPosition(border - kGap / 2, size.height / 2);
    if (icon) icon->setPosition(border + kGap / 2, size.height / 2);

    scheduleOnce([this] { removeFromParent(); }, 3);
    return true;
}

void MenuLockTipsLayer::createMenuLockTipsLayer(int chapter, int checkpoint) {
    destoryMenuLockTipsLayer();
    auto* scene = director().getRunningScene();
    if (auto* tips = scene ? create(chapter, checkpoint) : nullptr) scene->addChild(tips, 10000, kTag);
}

void MenuLockTipsLayer::destoryMenuLockTipsLayer() {
    if (auto* tips = getMenuLockTipsLayer()) tips->removeFromParent();
}

MenuLockTipsLayer* MenuLockTipsLayer::getMenuLockTipsLayer() { return sceneChild<MenuLockTipsLayer>(kTag); }
