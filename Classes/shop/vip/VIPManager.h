#pragma once

#include "Classes/core/player/Privileges.h"

// What can be bought or used more often with a higher VIP level.
enum VIPLAYER_TYPE { VIPLAYER_NONE = 0, VIPLAYER_MAIN = 1, VIPLAYER_DETAIL = 2 };

class Layer;

// A step of the gifts for a first purchase.
struct PayInfo {
    int firstPayKey = 0;  // common data: 0 until it is taken
};

class VIPManager {
public:
    static VIPManager* getInstance();
    static void destoryInstance();

    int getVIPLevel() const;
    int getVIPLevel(int diamonds) const;     // reached with that many diamonds bought
    int getVIPLevelForChallengeTen() const;  // from which ten sweeps go at once
    int getTotalDiamond() const;
    void setTotalDiamond(int total);
    void getCommonDataFromServer();
    const PayInfo* getPayInfo(int tier) const;  // 0 to 5; null when there is none
    Layer* createVIPLayer(int type);            // the open one, else null: the scripts open it
};
