#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/tables/ItemKind.h"
#include "engine/base/Geometry.h"

class XmlRow;
class clothesItemDetail;
class furnitureItemDetail;

// A row of the item table. Texts with "," are lists, read by those who need them.
struct strBaseItem {
    int id = 0;
    int type = 0;  // of a common item: 5 is a blueprint
    int subType = 0;
    int star = 0;
    int vip = 0;
    int hide = 0;  // of a common item: not 0 lists it in the backpack
    int hot = 0;
    int show = 0;  // of a cloth: not 0 lists it in the collection
    std::string name;
    std::string dec;         // the description
    std::string access;      // where it comes from: numbers, or two joined by "/"
    std::string gateUnlock;  // numbers
    std::string style;       // style ids
};

struct strFurniture : strBaseItem {
    int faceNum = 0;
    int onTable = 0;
    int sizeX = 0, sizeY = 0;  // in tiles
    int tableHigh = 0;
    int interactionType = 0;
    std::string flipX, intX, intY;  // one number for each place where avatars use it
    int spec = 0;
};

struct strCloth : strBaseItem {
    std::string spineFront;  // slots of the skeleton
    std::string front;       // bones of the front armature
    std::string back;        // bones of the back armature
    int sex = 0;             // 0 boy, 1 girl, 2 both
    int suit = 0;
    std::string label, labelScore;  // one score for each label
    std::string keyLabel;
    int timeLimit = 0;
};

struct commonItem : strBaseItem {};

// The table of all things that a player can own. Ids that it lacks give null, "", 0 or −1.
class ItemXMLManager : public Object, public CSingleton<ItemXMLManager> {
public:
    ItemXMLManager() { readItemXML(); }
    void readItemXML();  // once

    const strBaseItem* getBaseItem(int itemId) const;  // of any kind
    const strFurniture* getFurnitureDataById(int itemId) const;
    const strCloth* getClothDataById(int itemId) const;
    const commonItem* getCommonItem(int itemId) const;
    bool itemExist(int itemId) const { return getBaseItem(itemId); }

    // In the order of the table.
    const std::vector<int>& getFurnitureIdVec() const { return furnitureIds_; }
    const std::vector<int>& getClothIdVec() const { return clothIds_; }
    const std::vector<int>& getCommonIdVec() const { return commonIds_; }

    // The kind of an id, in the table or not.
    static bool isFurniture(int itemId) { return itemKind(itemId) == ItemKind::Furniture; }
    static bool isClothes(int itemId) { return itemKind(itemId) == ItemKind::Cloth; }
    static bool isCommonItem(int itemId) { return itemKind(itemId) == ItemKind::Common; }
    static bool isAttributeItem(int itemId) { return itemKind(itemId) == ItemKind::Attribute; }
    static bool isTokenItem(int itemId) { return itemKind(itemId) == ItemKind::Token; }
    static bool isGiftBagItem(int itemId) { return itemKind(itemId) == ItemKind::GiftBag; }
    static bool isVirtualItem(int itemId) { return isAttributeItem(itemId) || isTokenItem(itemId); }
    static bool isCommonOrTokenItem(int itemId) { return isCommonItem(itemId) || isTokenItem(itemId); }

    const std::string& getItemName(int itemId) const;
    const std::string& getItemScr(int itemId) const;  // the description
    const std::string& getAccess(int itemId) const;
    const std::string& getGateUnlock(int itemId) const;
    const std::string& getStyle(int itemId) const;
    std::vector<int> getStyleVec(int itemId) const;
    bool isItemHaveStyle(int itemId) const;
    int getItemSubType(int itemId) const;
    int getStar(int itemId) const;
    int getClothSex(int itemId) const;
    int getSuitIdByClothId(int itemId) const;
    int getInteractiontype(int itemId) const;
    bool isPrint(int itemId) const;  // a blueprint

    std::string getIcon(int itemId) const;
    std::string getBigClothIcon(int itemId) const;
    std::string getPrintIconById(int itemId) const;
    bool isIconExist(int itemId) const;

    // Null for an id that is no cloth, and for one of the other sex unless `sex` is −1. `getTime` 0 asks the bag when
    // it was obtained; anything else leaves that at 0.
    clothesItemDetail* createClothItemObjectByItemId(int itemId, int uniqueId = 0, bool isInUse = false, int sex = -1,
                                                     unsigned getTime = 0) const;
    furnitureItemDetail* createFurnitureItemObjectByFurnId(int itemId, int uniqueId, int roomId, Point tile,
                                                           int orientation) const;

private:
    std::map<int, strFurniture> furniture_;
    std::map<int, strCloth> clothes_;
    std::map<int, commonItem> common_;
    std::vector<int> furnitureIds_, clothIds_, commonIds_;
    bool loaded_ = false;
};
