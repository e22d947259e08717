#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

// One owned cloth with what the item table says about it, as wardrobe, figures and scripts pass it around. Made by
// ItemXMLManager::createClothItemObjectByItemId().
class clothesItemDetail : public Object {
public:
    static clothesItemDetail* create() { return make<clothesItemDetail>(); }
    void copy(const clothesItemDetail* other);  // takes over every field; null changes nothing

    int uniqueID = 0;
    bool isInUse = false;  // by whoever holds the record: a wardrobe and its figure have one each
    int getTime = 0;
    int printID = 0;
    int itemID = 0;
    std::string itemName;
    std::string iconName;
    int itemType = 1;
    int itemSubType = 0;
    int star = 0;
    int sex = 0;  // 0 boy, 1 girl, 2 both
    bool suits(int wearer) const { return sex == 2 || sex == wearer; }
    std::string discription;
    int buyType = 0, buyPrice = 0, sellPrice = 0, quantity = 0;
    int unlockLevel = 0, unlockChapter = 0, unlockMission = 0, unlockDifficulty = 0;
    bool isItemVIP = false;
    int useTime = 0;
    bool isItemHot = false;
    std::vector<std::string> spineClothesPositions;  // slots of the skeleton that it covers; "0" is none
    std::vector<std::string> clothesPositions;       // bones of the front armature
    std::vector<std::string> clothesBackPositions;   // bones of the back armature
    std::vector<int> labels;
    std::vector<int> labelScores;  // one for each label
};
