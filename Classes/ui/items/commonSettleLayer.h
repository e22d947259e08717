#pragma once

#include <vector>

#include "Classes/ui/Popup.h"

class popupClothesDetail;

// Shows what the player has just got, one card a tap. The tap after the last card closes it.
class commonSettleLayer : public Popup<commonSettleLayer> {
public:
    static constexpr int kTag = 110;
    static constexpr Place kPlace{.tag = kTag, .z = 1000, .dim = 0, .priority = -1250};

    // After what an open one has yet to show: one deed may pay several things, each with a push of its own.
    static void show(const std::vector<int>& itemIds, const std::vector<int>& counts);
    // In place of an open one, whose queue and callback are dropped.
    static void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
    static void addItem(int itemId, int count);  // nothing for an unknown item
    static commonSettleLayer* getCommonSettleLayer() { return find(); }

    // After what waits already; of an item that waits or is shown, only the count grows.
    void addSettleData(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void setDestoryLayerCb(const Method<Object*>& closed) { closed_ = closed; }
    void showNext();
    void destoryLayer();
    void close() override;

    void ccTouchEnded(Touch* touch) override;

private:
    void changeShowingItemNum(int itemId, int count);

    struct Gain {
        int itemId, count;
    };
    std::vector<Gain> queue_;
    std::size_t shown_ = 0;  // how many; the last of them is on the card
    Weak<popupClothesDetail> card_;
    Method<Object*> closed_;
};
