#include "Classes/ui/items/commonSettleLayer.h"

#include <algorithm>

#include "Classes/core/Hooks.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/ui/items/popupClothesDetail.h"
#include "engine/audio/ClickSounds.h"

static const Hook showReward(&Hooks::showReward, &commonSettleLayer::show);

void commonSettleLayer::show(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    auto* shown = getCommonSettleLayer();
    if (itemIds.empty()) return;
    shown ? shown->addSettleData(itemIds, counts) : addItems(itemIds, counts);
}

void commonSettleLayer::addItems(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    closeIfOpen();
    if (auto* popup = open()) popup->addSettleData(itemIds, counts);
    ClickSounds::get().play("sound_getItem.mp3");
}

void commonSettleLayer::addItem(int itemId, int count) {
    if (ItemXMLManager::getInstance()->itemExist(itemId)) addItems({itemId}, {count});
}

void commonSettleLayer::addSettleData(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    const auto dismissed = static_cast<std::ptrdiff_t>(std::max<std::size_t>(shown_, 1) - 1);
    for (std::size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) {
        auto same = std::ranges::find(queue_.begin() + dismissed, queue_.end(), itemIds[i], &Gain::itemId);
        if (same == queue_.end()) {
            queue_.push_back({itemIds[i], counts[i]});
        } else {
            same->count = saturatedSum(same->count, counts[i]);
            changeShowingItemNum(itemIds[i], counts[i]);
        }
    }
    if (queue_.empty()) return destoryLayer();
    if (shown_ == 0) showNext();
}

void commonSettleLayer::changeShowingItemNum(int itemId, int count) {
    if (card_) card_->addItemNum(itemId, count);
}

void commonSettleLayer::showNext() {
    if (shown_ >= queue_.size()) return;
    const Gain gain = queue_[shown_++];
    if (card_ && card_->getParent()) return card_->setItemInfoWithId(gain.itemId, gain.count);
    Ref<popupClothesDetail> card = popupClothesDetail::create();
    card_ = card;
    addToScene(card);
    card->setItemInfoWithId(gain.itemId, gain.count);
    card->setLayerType(CLOTHDETAIL_LAYER_REWARD);
}

void commonSettleLayer::ccTouchEnded(Touch*) { shown_ < queue_.size() ? showNext() : destoryLayer(); }

// The callback comes last: it may show further gains.
void commonSettleLayer::destoryLayer() {
    close();
    std::exchange(closed_, {})(nullptr);
}

void commonSettleLayer::close() {
    if (card_) card_->close();
    Popup::close();
}
