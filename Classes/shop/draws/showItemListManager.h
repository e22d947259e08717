#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

// A show list: what a source can give. Nothing to do with the shops.
struct shopList {
    using Groups = std::map<std::string, std::vector<int>>;  // item ids under their titles

    int id = 0;
    int type = 0;
    Groups groups;
};

// The show lists of "table/showlist.xml". Lists 1 to 200 belong to the capsule machines of the same id; list 202 has a
// group for each NPC.
class showItemListManager : public CSingleton<showItemListManager> {
public:
    showItemListManager() { readXML(); }

    const shopList::Groups* getshowListByID(int id) const;
    std::vector<int> getNPCShowListWithNPCId(int npcId) const;
    std::vector<int> getSuitListByID(int id) const;  // a suit for each group, in the order of the table
    std::string getListHaveInfoByID(int id) const;   // "owned/total"
    void showLayerWithID(int id);

private:
    void readXML();

    std::map<int, shopList> lists;
    std::map<int, std::vector<int>> suitLists;
};
