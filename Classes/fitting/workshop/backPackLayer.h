#pragma once

#include <unordered_map>

#include "Classes/core/tables/ClothGroup.h"
#include "Classes/fitting/dressing/Wardrobe.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The collection of all clothes, those that the player has first, and the items that the player owns.
class backPackLayer : public Popup<backPackLayer> {
public:
    static constexpr int kTag = 250;
    static constexpr Place kPlace{
        .tag = kTag, .z = 100, .dim = 0, .coversFigure = true, .stacks = true, .freesPictures = true, .priority = -385};

    static backPackLayer* createBackPackLayer() { return open(); }
    static backPackLayer* getBackPackLayer() { return find(); }
    static void destoryBackPackLayer() { closeIfOpen(); }
    // For the novice guide.
    static backPackLayer* showbackPackCollection() { return find(); }
    static backPackLayer* showbackPackBlank() { return find(); }
    static backPackLayer* showbackPackClose() { return find(); }

    bool init() override;
    void onExit() override;

    const Clothes& getClothArray() const { return category_; }  // what a search looks through
    // The highlight, by a cloth's place in the list.
    void refreshSmallBg(int slot, bool on);
    void moveSelectIndex(int slot) { refreshSmallBg(slot, true); }

private:
    void BtnChangeType(bool clothes);
    void showMode();
    void followBag();
    int copiesOf(int clothId) const;

    void collectClothes();
    void BtnGirl() { showSex(1); }
    void BtnBoy() { showSex(0); }
    void showSex(int sex);
    void showSexButton();
    void refreshCTable(ClothGroup category);
    void screenClothesWithSearchResult();
    void reorderItemArray();
    void showClothes();
    void showProgress();
    void fillCategory(Ui cell, ClothGroup category);
    void fillCloth(Ui cell, int clothId, int slot);
    void pickCloth(int clothId, int slot);

    std::vector<int> ownedItems() const;
    void fillItem(Ui cell, int itemId, int index);
    void showItemDetailInfoByItemId(int itemId);
    void BtnWayGet();

    bool showsClothes_ = true;
    ClothGroup chosenCategory_ = ClothGroup::Hair;
    int sex_ = 0, selected_ = -1, detailItem_ = 0;
    Clothes all_, category_, shown_;       // the collection; of the category and sex; what a search leaves of those
    std::unordered_map<int, int> copies_;  // by item id

    Ui root_;
    List<ClothGroup> categories_;
    List<int> clothes_, items_;
};
