#include "Classes/ui/widgets/moneyNode.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/base/NotificationCenter.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

constexpr int kExchangeableCurrency = 500003;
constexpr int kExchangeShop = 15000;

bool moneyNode::init() {
    strip_ = NineSlice::create();
    strip_->setPicture("ui/commonUI/commonUI_ellipseBG6.png");
    strip_->setInsetLeft(20);
    strip_->setInsetRight(20);
    strip_->setPreferredSize({120, 32});
    addChild(strip_, 1);

    amount_ = Label::create("0", "Arial", 20);
    amount_->newEnableStroke(3);
    amount_->setPosition(72, 15);
    strip_->addChild(amount_, 0, kAmount);

    if (auto* plus =
            MenuItemSprite::create("ui/commonUI/commonUI_plus2.png", {}, {}, method(this, &moneyNode::BtnAdd))) {
        plus->setPosition(140 - plus->getContentSize().width / 2, 16);
        plus->setVisible(false);
        auto* menu = Menu::create({plus});
        menu->setTouchPriority(getTouchPriority());
        menu->setPosition(0, 0);
        strip_->addChild(menu, 1, 100);
        plus_ = plus;
    }
    NotificationCenter::get().observe("ALL_MONEY_CHANGED", method(this, &moneyNode::valueChanged));
    setMoneyId(currencyId_);
    valueChanged();
    return true;
}

void moneyNode::onExit() {
    NotificationCenter::get().stopObserving("ALL_MONEY_CHANGED", this);
    Layer::onExit();
}

void moneyNode::setMoneyId(int currencyId) {
    if (!ItemXMLManager::getInstance()->itemExist(currencyId)) return;
    currencyId_ = currencyId;
    refreshMoneyIcon();
    valueChanged();
}

void moneyNode::refreshMoneyIcon() {
    if (icon_) icon_->removeFromParent();
    icon_ = CommonUtils::crateItemIcon(currencyId_, true);
    if (icon_) {
        CommonUtils::setMinScale(icon_, {40, 40});
        icon_->setPosition(15, 15);
        strip_->addChild(icon_);
    }
    setVisible(true);
    CommonUtils::setNodeVisible(plus_, currencyId_ == kExchangeableCurrency);
}

void moneyNode::valueChanged(Object*) {
    CommonUtils::setLabelString(amount_, MyTools::GetInstance()->getItemNum(currencyId_));
}

void moneyNode::BtnAdd(Node*) {
    if (currencyId_ == kExchangeableCurrency) hooks().showExchangeShop(kExchangeShop);
}
