#pragma once

#include <vector>

#include "Classes/ui/ModalPopup.h"
#include "Classes/ui/widgets/TableViewVirtualFuncArchive.h"

class NineSlice;

// The list of what the player has just got. Grows while more arrives.
//   newRewardLayer::showRewardItem({300001, 200101}, {5, 1});
class newRewardLayer : public ModalPopup, public TableViewVirtualFuncArchive {
public:
    static constexpr int kTag = 520;

    static void showRewardItem(const std::vector<int>& itemIds, const std::vector<int>& counts);
    static newRewardLayer* getNewRewardLayer();  // the one on the running scene, or null

    void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void reloadTable();
    TableView* getTable() const { return table_; }
    void destoryLayer() { close(); }
    void setDestoryLayerCb(const Method<>& closed) { closed_ = closed; }
    // Off: only taps beside the list close it.
    bool getdestoryWithAnyPos() const { return closesAnywhere_; }
    void setdestoryWithAnyPos(bool anywhere) { closesAnywhere_ = anywhere; }

    newRewardLayer() : ModalPopup(-740) {}
    bool init() override;
    void close() override;
    void ccTouchEnded(Touch* touch) override;
    int numberOfCellsInTableView(TableView*) override { return static_cast<int>(rewards_.size()); }
    Size cellSizeForTable(TableView*) override;
    void initCell(TableView* view, TableViewCell* cell, int index) override;

private:
    void adjustPosition();

    struct Reward {
        int itemId, count;
    };
    std::vector<Reward> rewards_;
    Method<> closed_;
    bool closesAnywhere_ = false;
    NineSlice* frame_ = nullptr;
    Node* mark_ = nullptr;
    TableView* table_ = nullptr;
};
