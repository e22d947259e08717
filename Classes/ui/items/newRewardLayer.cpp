#include "Classes/ui/items/newRewardLayer.h"

#include <algorithm>

#include "Classes/ui/items/newRewardNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"

constexpr Size kRow{380, 168};
constexpr float kLongestList = 588;
constexpr float kListMiddle = 518;

void newRewardLayer::showRewardItem(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    auto* scene = director().getRunningScene();
    if (!scene) return;
    auto* list = getNewRewardLayer();
    if (!list) {
        list = make<newRewardLayer>();
        scene->addChild(list, 200, kTag);
    }
    list->addItems(itemIds, counts);
}

newRewardLayer* newRewardLayer::getNewRewardLayer() { return sceneChild<newRewardLayer>(kTag); }

bool newRewardLayer::init() {
    frame_ = NineSlice::create();
    frame_->setPicture("ui/commonUI/commonUI_squareBG3.png");
    frame_->setAnchor(0.5f, 0);
    addChild(frame_);
    closeOnTapOutside(frame_);

    mark_ = Sprite::createWithTextureFile("ui/btnTagUI/tag_getGiftFlag.png");
    if (mark_) {
        mark_->setAnchor(0.5f, 0);
        addChild(mark_, 1);
    }
    table_ = crateTableView(this, {0.5f, 0.5f}, {130, 568}, {kRow.width, 0}, getTouchPriority() - 10);
    adjustPosition();
    return true;
}

void newRewardLayer::addItems(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    for (std::size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) {
        auto known = std::ranges::find(rewards_, itemIds[i], &Reward::itemId);
        if (known == rewards_.end())
            rewards_.push_back({itemIds[i], counts[i]});
        else
            known->count += counts[i];
    }
    adjustPosition();
}

void newRewardLayer::adjustPosition() {
    float height = std::min(static_cast<float>(rewards_.size()) * kRow.height + 10, kLongestList);
    table_->setViewSize({kRow.width, height});
    table_->setPositionY(kListMiddle - height / 2);
    frame_->setPreferredSize({450, height + 73});
    frame_->setPosition(320, table_->getPositionY() - 30);
    reloadTable();
    if (mark_) mark_->setPosition(320, frame_->getPositionY() + height + 30);
}

void newRewardLayer::reloadTable() { table_->reloadData(); }

Size newRewardLayer::cellSizeForTable(TableView*) { return kRow; }

void newRewardLayer::initCell(TableView*, TableViewCell* cell, int index) {
    cell->removeAllChildren();
    auto* reward = newRewardNode::create(rewards_[index].itemId, rewards_[index].count);
    if (!reward) return;
    reward->setPosition(190, 79);
    cell->addChild(reward);
}

void newRewardLayer::ccTouchEnded(Touch* touch) {
    if (closesAnywhere_)
        close();
    else
        ModalPopup::ccTouchEnded(touch);
}

void newRewardLayer::close() {
    Ref<newRewardLayer> alive = this;
    ModalPopup::close();  // first: the callback may show further rewards
    closed_();
}
