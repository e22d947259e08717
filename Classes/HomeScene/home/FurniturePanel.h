#pragma once

#include <optional>

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/room/RoomLinks.h"
#include "Classes/ui/List.h"
#include "engine/scene/Layer.h"

class virtualFurniture;
class virtualHelloWorld;

// The strip along the bottom of decorate mode, from which furniture is put into the room. It makes way while a piece
// is being placed, and returns to the same cell once that is confirmed.
class FurniturePanel : public Layer {
public:
    explicit FurniturePanel(const Ui& backdrop) : backdrop_(backdrop) {}
    bool init() override;
    bool ccTouchBegan(Touch* touch) override;

    void openSelectFurnitureTable(virtualHelloWorld* room);  // or closes it
    void close();
    void refresh();                       // after a change of the room's records
    void chooseItemType(int tab);         // a tap on it
    void choostItemTypeByIndex(int tab);  // 0 and 6: all furniture
    void refreshFTableByIndex(int subType);
    void popupShopLayer();

    // ---- The furniture that is listed; "", 0 or false beyond it
    std::string getItemNameByIndex(int index) const { return listed(index, &furnitureItemDetail::pictureFile); }
    int getItemUniqueIDByIndex(int index) const { return listed(index, &furnitureItemDetail::uniqueID); }
    int getItemIdByIndex(int index) const { return listed(index, &furnitureItemDetail::itemID); }
    int getItemStarByIndex(int index) const { return listed(index, &furnitureItemDetail::fstar); }
    bool getItemIsInUseByIndex(int index) const;

private:
    void createSelectFurnitureTable();
    void judgeCreateSelectFurnitureTable();
    void openFurniturePanelAnimation() { backdrop_.at(0, 0).show(); }
    void closeFurniturePanelAnimation() { backdrop_.hide(); }
    void removeTablePart() { Ui(this).hide().clear(); }
    void showMainTab(int tab);
    void refreshFTable(int subType);
    std::vector<home::Stock> furnitureFilter() const;
    void fillFurnitureCell(Ui row, const home::Stock& stock);
    bool isInUse(const furnitureItemDetail& record) const;
    const furnitureItemDetail* getRecord(int index) const;
    template <class Value>
    Value listed(int index, Value furnitureItemDetail::*value) const {
        const furnitureItemDetail* record = getRecord(index);
        return record ? record->*value : Value();
    }
    void take(const home::Stock& stock, int index);
    void putIntoRoom(furnitureItemDetail* record);

    Weak<virtualHelloWorld> room_;
    Ui backdrop_, tabMenu_;
    List<home::Stock> furnitureTable_;
    List<int> subTypeTable_;
    int mainTab_ = 0, subType_ = 0;
    InRoom<virtualFurniture> taken_;  // the piece that is being placed …
    std::optional<int> takenFrom_;    // … and its cell
};
