#include "Classes/ui/items/itemNodeWithAddNode.h"

#include <algorithm>

#include "Classes/core/CommonUtils.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/items/buyPlusNode.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Control.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Menu.h"

constexpr int kIcon = 2, kCount = 3, kName = 4, kMenu = 5;
constexpr int kChooser = 66666;

bool itemNodeWithAddNode::init() {
    root_ = readLayout("ItemNode_WithAddButton");
    if (!root_) return false;
    addChild(root_, 1, itemId_);
    GameEventListener::getInstance()->addEventListener(method(this, &itemNodeWithAddNode::numberChanged),
                                                       "BUYPLUSNODE_NUMBER_CHANGE");
    setNodeType(type_, touchPriority_);
    setItemId(itemId_);
    return true;
}

itemNodeWithAddNode::~itemNodeWithAddNode() { GameEventListener::getInstance()->removeObjectAllEventListener(this); }

void itemNodeWithAddNode::setNodeType(ITEMNODEWITHADD_TYPE type, int touchPriority) {
    type_ = type;
    touchPriority_ = touchPriority;
    if (type == ITEMNODEWITHADD_TYPE_NUMBER) {
        auto* place = child(root_, kCount);
        if (chooser_ || !place) return;
        chooser_ = scrollNumbersNode::create();
        chooser_->setVisible(false);
        chooser_->setMinNumber(0);
        chooser_->setMaxNumber(MyTools::GetInstance()->getItemNum(itemId_));
        chooser_->setShowError(false);
        place->addChild(chooser_, 0, kChooser);
        return;
    }
    if (auto* menu = child<Menu>(root_, kMenu)) {
        menu->setTouchPriority(touchPriority);
        NativeInputManager::setTouchLayer(menu, "popWindow");
    }
    if (auto* item = child<MenuItem>(root_, {kMenu, 1})) item->onClick(method(this, &itemNodeWithAddNode::BtnGetWay));
    if (chooser_) chooser_->removeFromParent();
    chooser_ = nullptr;
}

void itemNodeWithAddNode::setItemId(int itemId, int count) {
    if (!ItemXMLManager::getInstance()->itemExist(itemId)) return;
    itemId_ = itemId;
    CommonUtils::setItemIcon(child<Sprite>(root_, kIcon), itemId, {100, 100});
    CommonUtils::setLabelString(child<Label>(root_, kName), ItemXMLManager::getInstance()->getItemName(itemId));

    bool hasButton = type_ == ITEMNODEWITHADD_TYPE_GETWAY;
    CommonUtils::setNodeVisible(child(root_, kCount), true);
    CommonUtils::setNodeVisible(child(root_, kName), hasButton);
    CommonUtils::setNodeVisible(child(root_, kMenu), hasButton);
    if (hasButton) return;
    setNumberShow("");
    if (!chooser_) return;
    int owned = MyTools::GetInstance()->getItemNum(itemId);
    chooser_->setMaxNumber(std::max(keepsLast_ ? owned - 1 : owned, 0));
    if (count >= 0) chooser_->setBuyNum(count);
    chooser_->setVisible(true);
}

void itemNodeWithAddNode::setResaveLastOne(bool keeps) {
    keepsLast_ = keeps;
    setItemId(itemId_);
}

void itemNodeWithAddNode::setNumberShow(const std::string& text) {
    CommonUtils::setLabelString(child<Label>(root_, kCount), text);
}

int itemNodeWithAddNode::getCurrentNum() const { return chooser_ ? chooser_->getBuyNumber() : 0; }

void itemNodeWithAddNode::numberChanged(Object* chooser) {
    if (chooser && chooser == chooser_)
        GameEventListener::getInstance()->dispatcherEvent("ITEMNODE_INFO_CHANGED", this);
}

void itemNodeWithAddNode::BtnGetWay(Node*) {
    if (ItemXMLManager::getInstance()->itemExist(itemId_))
        ScriptEngine::get().runString(format("smgr:showView(\"ClothItemInfo\",\"popWindow\",%d)", itemId_));
}

void itemNodeWithAddNode::BtnEnsure(Node* sender) {
    commonSetting::destoryCommonSettingLayer();
    if (confirmMode_ == 1) hooks().decomposeChosenClothes(sender);
}

void itemNodeWithAddNode::BtnCancel(Node*) { commonSetting::destoryCommonSettingLayer(); }
