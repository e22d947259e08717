#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

// How close couples are, from "table/cp_level.xml". The last row only ends the level before it: whoever is beyond has
// none.
class CPXml : public CSingleton<CPXml> {
public:
    CPXml();

    int getLevelByImacy(int intimacy) const;  // 0: none

    // Of the player's couple.
    int getImacyLevel() const;
    int getcurShowPoint() const;  // gained since the level began …
    int getmaxPoint() const;      // … and needed to pass it

private:
    struct CP_LEVEL {
        int ID = 0;
        int threshold = 0;
        std::string Des;
    };
    const CP_LEVEL* find(int intimacy) const;
    std::vector<CP_LEVEL> levels_;
};
