#pragma once

#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The list of what the player has just got. Grows while more arrives.
//   newRewardLayer::showRewardItem({300001, 200101}, {5, 1});
class newRewardLayer : public Popup<newRewardLayer> {
public:
    static constexpr int kTag = 520;
    static constexpr Place kPlace{.tag = kTag, .z = 200, .priority = -740};

    static void showRewardItem(const std::vector<int>& itemIds, const std::vector<int>& counts);
    static newRewardLayer* getNewRewardLayer() { return find(); }

    void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void reloadTable() { list_.show(rewards_); }
    TableView* getTable() const { return list_.table(); }
    void destoryLayer() { close(); }
    void setDestoryLayerCb(const Method<>& closed) { closed_ = closed; }
    // Off: only taps beside the list close it.
    bool getdestoryWithAnyPos() const { return closesAnywhere_; }
    void setdestoryWithAnyPos(bool anywhere);

    bool init() override;
    void close() override;

private:
    void adjustPosition();

    struct Reward {
        int itemId, count;
    };
    std::vector<Reward> rewards_;
    Method<> closed_;
    bool closesAnywhere_ = false;
    Ui frame_, mark_;
    List<Reward> list_;
};
