#pragma once

#include <map>
#include <vector>

#include "Classes/core/CSingleton.h"

class ScriptFunction;

struct designCostStr {
    int id = 0;  // a material
    int count = 0;
    int remain = 0;
};

// A design: what it takes to make a cloth.
struct designStr {
    int id = 0;  // the cloth that it makes
    int cost = 0;
    int printId = 0;  // the blueprint
    int difficulty = 0;
    int chapter = 0, checkpoint = 0, missionType = 0;  // the mission that unlocks it
    std::vector<designCostStr> costs;
};

// Several of one cloth become another.
struct clothUpdate {
    int id = 0;
    int cost = 0;
    int count = 0;
    int rewardId = 0;  // the cloth that it becomes
    int remain = 0;
};

// A cloth taken apart.
struct clothBreak {
    int id = 0;
    int breakItem = 0;
    int breakNum = 0;
    int rewardId = 0;
    int count = 0;
    int probability = 0;
};

struct clothColorCell {
    int id = 0;         // the colour: the cloth that dyeing gives
    int needColor = 0;  // the dye
    int count = 0;
    int cost = 0;
};

struct clothColor {
    std::vector<clothColorCell> cells;
};

// The clothes workshop's tables. What they lack gives null, 0 or an empty list.
class designXML : public Object, public CSingleton<designXML> {
public:
    designXML() { readdesignXML(); }
    void readdesignXML();  // once

    const std::vector<designStr>& getDesignVec() const { return designs_; }
    int getTotalDesignNum() const { return static_cast<int>(designs_.size()); }
    std::vector<int> getDesignIdVec() const;
    const designStr* getDesignInfo(int index) const;
    const designStr* getDesignInfoByItemId(int clothId) const;
    int getItemIdByPrintId(int printId) const;
    int getPrintIdByClothId(int clothId) const;

    const std::vector<clothUpdate>& getAdvanceVec() const { return advances_; }
    int getTotalAdvanceNum() const { return static_cast<int>(advances_.size()); }
    std::vector<int> getAdvanceIdVec() const;
    const clothUpdate* getAdvanceInfo(int rewardId) const;
    int getCostIdByRewardId(int rewardId) const;

    const std::vector<clothBreak>& getResolvesVec() const { return breaks_; }
    int getResolvesNum() const { return static_cast<int>(breaks_.size()); }
    std::vector<int> getResolvesIdVec() const;
    const clothBreak* getResolvesInfo(int clothId) const;
    int getBreakNumById(int clothId) const;

    std::vector<int> getColorChangeIdVec() const;  // every cloth with colours, the player's own first
    const clothColor* getColorChangeInfo(int clothId) const;
    int getColorNum(int clothId) const;
    std::vector<int> getColorIdVecByClothId(int clothId) const;
    const clothColorCell* getColorIdByClothIdAndIndex(int clothId, int index) const;
    const clothColorCell* getColorIdByClothIdAndClothId(int clothId, int colorId) const;
    int getFirstColorId(int clothId) const;
    int getclothIdByColorId(int colorId) const;

    // Call a script function with a table: once for the design, once for each cloth that has the colour.
    void getClothInfoByLua(int designId, const ScriptFunction& handler) const;
    void getColorInfoByLua(int colorId, const ScriptFunction& handler) const;

private:
    const std::vector<clothColorCell>& cellsOf(int clothId) const;

    std::vector<designStr> designs_;
    std::vector<clothUpdate> advances_;
    std::vector<clothBreak> breaks_;
    std::map<int, clothColor> colors_;
    std::map<int, int> clothByPrint_;
    bool loaded_ = false;
};
