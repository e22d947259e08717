#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

struct strSuits {
    int id = 0;
    int sex = 0;
    std::string name;
    std::string partIds;  // its clothes, joined by ","
    std::string des;
};

// Sets of clothes that belong together, from "table/suits.xml", and how much of them the player has.
class suitsXML : public Object, public CSingleton<suitsXML> {
public:
    suitsXML() { readsuitsXML(); }
    void readsuitsXML();

    const strSuits* getsuitsById(int suitId) const;
    bool issuitsExist(int suitId) const { return getsuitsById(suitId); }
    int getsuitsSexById(int suitId) const;  // −1 when unknown
    const std::string& getsuitsNameById(int suitId) const;
    const std::string& getsuitsDesById(int suitId) const;
    std::vector<int> getsuitsClothVecById(int suitId) const;
    int getclothNumById(int suitId) const;

    int getsuitArchiveState(int suitId) const;  // how many of its clothes the player owns
    bool isSuitAllHave(int suitId) const;
    std::vector<int> getAllArchiveSuitIdsBySex(int sex) const;

    std::string getSuitIconAddr(int suitId) const;
    std::string getSuitImageAddr(int suitId) const;

private:
    std::map<int, strSuits> suits_;
};
