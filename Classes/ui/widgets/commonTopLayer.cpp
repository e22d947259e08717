#include "Classes/ui/widgets/commonTopLayer.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/nodes/CCommonNodeFunction.h"
#include "Classes/core/nodes/CPopUIManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/Privileges.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/ui/widgets/commonTopLayerManager.h"
#include "engine/anim/Armature.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

constexpr Color3 kOutline{143, 96, 101};
constexpr const char* kPlus = "ui/commonUI/commonUI_plus2.png";

struct commonTopLayer::Value {
    const char* icon;
    const char* effect;  // an armature with a movement of that name
    const char* font;
    Point effectAt, labelAt, labelAnchor;
    float x;
    void (commonTopLayer::*getMore)(Node*);
};

static std::string effectFile(const char* name) { return format("animation/%s/%s.ExportJson", name, name); }
constexpr const char* kEffects[] = {"kafeiguangxiao", "jinbiguangxiao", "zuanshisaoguang"};

static NineSlice* ellipse(float width, float height) {
    auto* strip = NineSlice::create();
    strip->setPicture("ui/commonUI/commonUI_ellipseBG2.png");
    strip->setInsetLeft(20);
    strip->setInsetRight(20);
    strip->setPreferredSize({width, height});
    return strip;
}

static Label* addLabel(Node* parent, const std::string& text, const char* font, Point position, Point anchor) {
    auto* label = Label::create(text, font, 20);
    label->setAnchor(anchor);
    label->setPosition(position);
    label->newEnableStrokeWithColor(kOutline, 1);
    parent->addChild(label);
    return label;
}

static commonTopLayer* addTo(Node* parent, Point position, commonTopLayer* bar) {
    if (parent && bar) {
        parent->addChild(bar);
        bar->setPosition(position);
    }
    commonTopLayerManager::getInstance()->addcommonTopLayerObj(bar);
    return bar;
}

commonTopLayer* commonTopLayer::create(TOPBG_TYPE background, int touchPriority) {
    return create(CommonUtils::getTopBgImgName(background), touchPriority);
}

commonTopLayer* commonTopLayer::createAndAddToParent(Node* parent, Point position, const std::string& background,
                                                     int touchPriority) {
    return addTo(parent, position, create(background, touchPriority));
}

commonTopLayer* commonTopLayer::createAndAddToParent(Node* parent, Point position, TOPBG_TYPE background,
                                                     int touchPriority) {
    return addTo(parent, position, create(background, touchPriority));
}

commonTopLayer::commonTopLayer(std::string background, int touchPriority) : background_(std::move(background)) {
    setTouchPriority(touchPriority);
}

bool commonTopLayer::init() {
    for (const char* effect : kEffects) ArmatureStore::get().add(effectFile(effect));
    if (auto* strip = background_.empty() ? nullptr : NineSlice::create(background_)) {
        strip->setAnchor(0.5f, 1);
        strip->setPosition(320, 0);
        strip->setInsetLeft(120);
        strip->setInsetRight(90);
        strip->setPreferredSize({640, strip->getOriginalSize().height});
        addChild(strip, 0);
    }

    std::vector<MenuItem*> items;
    vip_ = MenuItemSprite::create(Sprite::create(), nullptr, nullptr, method(this, &commonTopLayer::BtnVIPLayer));
    vip_->setPosition(110, -70);
    vip_->UnScaleBig();
    items.push_back(vip_);
    power_ = addValue({"ui/commonUI/commonUI_power.png",
                       kEffects[0],
                       "微软雅黑",
                       {15, 20},
                       {100, 17},
                       {1, 0.5f},
                       180,
                       &commonTopLayer::BtnAddPower},
                      items);
    gold_ = addValue({"ui/commonUI/commonUI_gold.png",
                      kEffects[1],
                      "Arial",
                      {15, 15},
                      {65, 16},
                      {0.5f, 0.5f},
                      330,
                      &commonTopLayer::BtnAddGold},
                     items);
    diamond_ = addValue({"ui/commonUI/commonUI_diamond.png",
                         kEffects[2],
                         "Arial",
                         {15, 15},
                         {65, 16},
                         {0.5f, 0.5f},
                         480,
                         &commonTopLayer::BtnAddDiamond},
                        items);
    menu_ = Menu::create(items);
    menu_->setPosition(0, 0);
    menu_->setTouchPriority(getTouchPriority());
    NativeInputManager::setTouchLayer(menu_, "popWindow");
    addChild(menu_, 1);
    addNick();

    refreshGold();
    refreshDiamond();
    refreshPower();
    refreshVIP();
    refreshNick();
    hideLevelVipNick(false);
    return true;
}

Label* commonTopLayer::addValue(const Value& value, std::vector<MenuItem*>& items) {
    auto* box =
        MenuItemSprite::create(ellipse(140, 32), ellipse(140, 32), ellipse(140, 32), method(this, value.getMore));
    box->setPosition(value.x, -25);
    items.push_back(box);
    if (auto* icon = Sprite::create(value.icon)) {
        icon->setPosition(15, 15);
        box->addChild(icon);
        if (auto* effect = Armature::create(value.effect)) {
            effect->setPosition(value.effectAt);
            icon->addChild(effect);
            effect->play(value.effect);
        }
    }
    if (auto* plus = MenuItemSprite::create(kPlus, kPlus, {}, method(this, value.getMore))) {
        plus->setPosition(value.x + 53, -25);
        items.push_back(plus);
    }
    return addLabel(box, "0", value.font, value.labelAt, value.labelAnchor);
}

void commonTopLayer::addNick() {
    auto* strip = ellipse(140, 29);
    strip->setPosition(70, -110);
    addChild(strip, 1, kNickTag);
    nick_ = addLabel(strip, "", "Arial", strip->getContentSize().middle(), {0.5f, 0.5f});
}

void commonTopLayer::refreshGold() { CommonUtils::setLabelString(gold_, MyTools::GetInstance()->money); }
void commonTopLayer::refreshDiamond() { CommonUtils::setLabelString(diamond_, MyTools::GetInstance()->diamond); }

void commonTopLayer::refreshPower() {
    auto* player = MyTools::GetInstance();
    power_->setString(format("%d/%d", player->powerValue, player->getSelfMaxPower()));
}

void commonTopLayer::refreshLevel() {
    CommonUtils::setLabelString(child<Label>(this, kLevelTag), MyTools::GetInstance()->getSelfLevel());
}

void commonTopLayer::refreshVIP() {
    std::string logo = format("ui/vipUI/vip_logo%d.png", hooks().vipLevel());
    vip_->setNormalImage(Sprite::create(logo));
    vip_->setSelectedImage(Sprite::create(logo));
}

void commonTopLayer::refreshNick() { nick_->setString(MyTools::getCCStringForKey("userNick")); }

void commonTopLayer::hideLevel(bool visible) { CommonUtils::setNodeVisible(getChildByTag(kLevelTag), visible); }
void commonTopLayer::hideNick(bool visible) { CommonUtils::setNodeVisible(getChildByTag(kNickTag), visible); }
void commonTopLayer::hideVip(bool visible) { vip_->setVisible(visible); }
void commonTopLayer::hideLevelVipNick(bool visible) {
    hideLevel(visible);
    hideVip(visible);
    hideNick(visible);
}

void commonTopLayer::onExit() {
    Layer::onExit();
    for (const char* effect : kEffects) ArmatureStore::get().remove(effectFile(effect));
    commonTopLayerManager::getInstance()->removeTopLayerObj(this);
}

void commonTopLayer::BtnAddPower(Node*) {
    writeLog("commonTopLayer::BtnAddPower");
    hooks().offerMoreUses(VIP_RESTRICTION_BUYPOWER);
    TalkingDataManager::onMainUIEvent("MainUI_27");
}

void commonTopLayer::BtnAddGold(Node*) {
    writeLog("commonTopLayer::BtnAddGold");
    hooks().offerMoreUses(VIP_RESTRICTION_BUYGOLD);
    TalkingDataManager::onMainUIEvent("MainUI_31");
}

void commonTopLayer::BtnAddDiamond(Node*) {
    writeLog("commonTopLayer::BtnAddDiamond");
    CPopUIManager::getInstancePtr()->startListen();
    hooks().offerToBuy(kDiamondItem);
    TalkingDataManager::onMainUIEvent("MainUI_35");
}

void commonTopLayer::BtnVIPLayer(Node*) {
    writeLog("commonTopLayer::BtnVIPLayer");
    hooks().showVipPrivileges();
}
