#include "Classes/ui/items/CommonGetTips.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/nodes/CPopUIManager.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"

CommonGetTips* CommonGetTips::createCommonGetTips(bool addToScene) {
    if (auto* open = getCommonGetTips()) return open;
    CPopUIManager::getInstance()->startListen();
    auto* card = make<CommonGetTips>();
    auto* scene = director().getRunningScene();
    if (card && addToScene && scene) scene->addChild(card, 1200, kTag);
    return card;
}

CommonGetTips* CommonGetTips::getCommonGetTips() { return sceneChild<CommonGetTips>(kTag); }

void CommonGetTips::destoryCommonGetTips() {
    if (auto* card = getCommonGetTips()) card->close();
}

bool CommonGetTips::init() {
    Node* root = showLayout("myProfileTitle");
    if (!root) return false;
    picture_ = child<Sprite>(root, 2);
    title_ = child<Label>(root, 5);
    info_ = child<Label>(root, 6);
    CommonUtils::setLabelAddWidth(title_, {123, 71, 71}, 0.1f);
    if (info_) {
        info_->setDimensions({340, 200});
        info_->setAlignment(Align::Center, VerticalAlign::Center);
        info_->setFontFillColor({145, 121, 103});
        info_->newEnableStrokeWithColor({243, 227, 195}, 0.5f);
    }
    return true;
}

void CommonGetTips::setTitle(const std::string& text) { CommonUtils::setLabelString(title_, text); }
void CommonGetTips::setMainInfo(const std::string& text) { CommonUtils::setLabelString(info_, text); }
void CommonGetTips::setTitleVisible(bool visible) { CommonUtils::setNodeVisible(title_, visible); }
void CommonGetTips::setMainInfoVisible(bool visible) { CommonUtils::setNodeVisible(info_, visible); }
void CommonGetTips::setTitleSpr(const std::string& picture) {
    if (picture_) picture_->setPicture(picture);
}
