#include "Classes/ui/items/newRewardLayer.h"

#include <algorithm>

#include "Classes/core/util/Numbers.h"
#include "Classes/ui/items/newRewardNode.h"

constexpr Size kRow{380, 168};
constexpr float kLongestList = 588;
constexpr float kListMiddle = 518;

void newRewardLayer::showRewardItem(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    if (auto* list = open()) list->addItems(itemIds, counts);
}

bool newRewardLayer::init() {
    frame_ = ui().addFrame("ui/commonUI/commonUI_squareBG3.png", {}).anchor(0.5f, 0);
    mark_ = ui().addSprite("ui/btnTagUI/tag_getGiftFlag.png").anchor(0.5f, 0).z(1);
    list_ = {ui(), {130, 568, kRow.width, 0}, {.size = kRow}, [](Ui row, const Reward& reward) {
                 row.add(newRewardNode::create(reward.itemId, reward.count), {190, 79});
             }};
    setdestoryWithAnyPos(false);
    adjustPosition();
    return true;
}

void newRewardLayer::setdestoryWithAnyPos(bool anywhere) {
    closesAnywhere_ = anywhere;
    closeOutside(anywhere ? Ui() : frame_, Outside::Began);
}

void newRewardLayer::addItems(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    for (std::size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) {
        auto known = std::ranges::find(rewards_, itemIds[i], &Reward::itemId);
        if (known == rewards_.end())
            rewards_.push_back({itemIds[i], counts[i]});
        else
            known->count = saturatedSum(known->count, counts[i]);
    }
    adjustPosition();
}

void newRewardLayer::adjustPosition() {
    float height = std::min(static_cast<float>(rewards_.size()) * kRow.height + 10, kLongestList);
    float bottom = kListMiddle - height / 2;
    list_.ui().size({kRow.width, height}).at(130, bottom);
    frame_.size({450, height + 73}).at(320, bottom - 30);
    mark_.at(320, bottom + height);
    reloadTable();
}

void newRewardLayer::close() {
    ModalPopup::close();  // first: the callback may show further rewards
    closed_();
}
