#pragma once

#include <vector>

#include "Classes/core/tables/ItemSources.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The card that tells where an item can be had, and takes the player there; then "CLOTH_GET_TIPS_LAYER_JUMP" is fired.
// A cloth that the player owns is shown in detail first.
//
//   auto* tips = clothGetTips::create();
//   addChild(tips);
//   tips->setClothId(id);
class clothGetTips : public Popup<clothGetTips> {
public:
    static constexpr Place kPlace{.z = 100, .priority = -968};

    static void showOnScene(int itemId);  // nothing for the player's values

    bool init() override;
    void setClothId(int clothId);                                     // closes it for anything else
    void setItemId(int itemId);                                       // any item but the player's values
    void setClothVec(const std::vector<int>& clothIds, int shownId);  // to page through

    void follow(const Method<int>& turned) { turned_ = turned; }  // gets the place among those; as it goes, −1

    void showClothGetTips();  // the page that fits the current item
    void showClothInfoLayer();
    void showShowItemGetLayer();
    void showClothGetLayer() { showShowItemGetLayer(); }
    void BtnGetByIndex(int row);

private:
    void showItem(const Ui& page, int nameStroke, int countStroke);
    void showOwned();
    void turnTo(int index);
    bool jump(int kind);
    void leave();
    void tappedOutside(Touch*) override;

    std::vector<int> itemIds_;
    int index_ = 0, itemId_ = 0;
    ItemSources sources_;
    bool cameFromInfo_ = false;
    Method<int> turned_;

    Ui root_;
    List<int> rows_;
};

// One source of an item, as a button.
class getButtonCell : public Node {
public:
    getButtonCell(ItemSources sources, const Method<int>& tapped) : sources_(std::move(sources)), tapped_(tapped) {}
    void initData(int row);

private:
    ItemSources sources_;
    Method<int> tapped_;  // gets the row
};
