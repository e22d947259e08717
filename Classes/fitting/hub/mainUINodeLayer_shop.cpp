#include "Classes/fitting/hub/mainUINodeLayer_shop.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/fitting/hub/MainScene.h"
#include "Classes/shop/draws/Gashapon.h"
#include "Classes/shop/stores/shopManager.h"
#include "Classes/ui/widgets/CCColorUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"

constexpr int kButtons = 1, kMainButton = 2, kMainDot = 3;
constexpr int kClothes = 3, kFurniture = 4, kCouple = 5, kCapsules = 6, kOldDot = 7;

mainUINodeLayer_shop* mainUINodeLayer_shop::getmainUINodeLayer() {
    return child<mainUINodeLayer_shop>(sceneChild<MainScene>(MainScene::kTag), kTag);
}

bool mainUINodeLayer_shop::init() {
    root_ = readLayout("mainUIShopNode");
    if (!root_) return false;
    addChild(root_, 0, 1);
    GameEventListener::getInstance()->addEventListener(method(this, &mainUINodeLayer_shop::refreshRedPoint),
                                                       "COMMON_DATA_CHANGE");

    onClick(child(root_, kMainButton), method(this, &mainUINodeLayer_shop::BtnMain));
    // These have moved into the street; whoever wants them back shows them.
    Node* buttons = child(root_, kButtons);
    auto hide = [&](int tag, const Method<Node*, ControlEvent>& clicked) {
        auto* button = child<Button>(buttons, tag);
        if (!onClick(button, clicked)) return button;
        button->setPositionY(0);
        button->setVisible(false);
        return button;
    };
    hide(kClothes, method(this, &mainUINodeLayer_shop::BtnClothes));
    hide(kFurniture, method(this, &mainUINodeLayer_shop::BtnFurniture));
    if (auto* couple = hide(kCouple, method(this, &mainUINodeLayer_shop::BtnCouple))) {
        CCColorUtil::addGray(couple->getBackground(ControlState::Normal));
        CCColorUtil::addGray(couple->getBackground(ControlState::Highlighted));
    }
    auto* capsules = hide(kCapsules, method(this, &mainUINodeLayer_shop::BtnGashapon));
    capsuleDot_ = capsules ? Sprite::create("ui/commonUI/commonUI_redPoint.png") : nullptr;
    if (capsuleDot_) {
        Size size = capsules->getContentSize();
        capsuleDot_->setPosition(size.width * 0.8f, size.height * 0.8f);
        capsuleDot_->setVisible(false);
        capsules->addChild(capsuleDot_, 1);
    }
    CommonUtils::setNodeVisible(child(buttons, kOldDot), false);
    CommonUtils::setNodeVisible(child(root_, kMainDot), false);
    return true;
}

mainUINodeLayer_shop::~mainUINodeLayer_shop() { GameEventListener::getInstance()->removeObjectAllEventListener(this); }

void mainUINodeLayer_shop::refreshRedPoint() {
    bool free = Gashapon::getInstance()->haveFreeRed();
    CommonUtils::setNodeVisible(capsuleDot_, free);
    CommonUtils::setNodeVisible(child(root_, kMainDot), free);
}

void mainUINodeLayer_shop::BtnMain() { ScriptEngine::get().runString("smgr:showModule(\"Street\")"); }

void mainUINodeLayer_shop::BtnClothes() {
    shopManager::getInstance()->createWithShopType(SHOP_CLOTHES);
    TalkingDataManager::onMainUIEvent("MainUI_4");
}
void mainUINodeLayer_shop::BtnFurniture() {
    shopManager::getInstance()->createWithShopType(SHOP_FURNITURE);
    TalkingDataManager::onMainUIEvent("MainUI_5");
}
void mainUINodeLayer_shop::BtnCouple() {
    shopManager::getInstance()->createWithShopType(SHOP_COUPLE);
    TalkingDataManager::onMainUIEvent("MainUI_6");
}
void mainUINodeLayer_shop::BtnGashapon() {
    Gashapon::getInstance()->addButtleGumLayer();
    TalkingDataManager::onMainUIEvent("MainUI_3");
}
