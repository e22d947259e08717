#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"

class ButtleGum;

// The family of a machine, and what it takes.
enum _BubbleType : int { BubbleType_Node = 0, BubbleType_Cloth = 1, BubbleType_Furn = 2, BubbleType_NPC = 4 };
enum _BubbleCost : int { BubbleCost_None = -1, BubbleCost_gold = 0, BubbleCost_Diamond = 1, BubbleCost_Max = 2 };

struct _strGashaponReward {
    int id = 0;  // of the item
    std::string name;
    int rate = 0;
};

// A capsule machine. The row of a single draw is followed by that of its ten draws. Ids: 1 to 20 clothes, 21 to 100
// furniture; an NPC's two are its id + 200 and + 300.
struct _strGashapon {
    static constexpr int kOneDraw = 1, kTenDraws = 10;

    int id = 0;
    int type = 0;  // _BubbleType
    std::string name;
    int price = 0;
    int priceType = 0;  // _BubbleCost
    int mode = 0;       // how many draws
    int vip = 0;
    int countdown = 0;     // seconds until there are free draws again
    int countdownKey = 0;  // common data: when it began
    int freetime = 0;      // free draws for each countdown
    int freetimeKey = 0;   // common data: how many are left
    std::string image;
    int imageOffsetY = 0;
    std::string photo;  // its title
    std::vector<_strGashaponReward> rewards;
};

// What the server says of a machine.
struct _strScGashapon {
    int id = 0;
    int type = 0;
    int countdownStart = 0;
    int freeLeft = 0;
    bool isTold = false;  // since the login
};

// Only for show: the server decides what is free.
long countdownLeft(const _strGashapon& machine, const _strScGashapon& state, long now);  // seconds, 0 when it is over
// Spent ones are back when the countdown is over; the server tells it no earlier than with the next draw.
int freeDrawsLeft(const _strGashapon& machine, const _strScGashapon& state, long now);

// The figures beside some machines, and what they say and do at each moment.
struct _strButtleSpine {
    enum Moment { kShown, kDrawn, kTooDear };
    // "" where the table says nothing.
    std::string sound(Moment moment) const;
    std::string animation(Moment moment, std::size_t figure) const;

    int id = 0;
    std::vector<int> gashaponIds;
    std::vector<int> suitIds;             // one for each figure
    std::vector<std::string> sounds;      // one for each moment
    std::vector<std::string> animations;  // for each moment, one for each figure
};

// The capsule machines of "table/gashapon.xml" and "table/buttlegum_spine.xml": asks for a draw and shows what came.
//
// Event "NPC_BUBBLE_CALLBACK": prizes have come while the machines' screen isn't open.
class Gashapon : public Object, public CSingleton<Gashapon> {
    // The first and last ids of each family, 0 without any.
    PROPERTY(int, clothBiggestId)
    PROPERTY(int, furnitureSmallId)
    PROPERTY(int, clothSmallId)
    PROPERTY(int, furnitureBiggerId)

public:
    Gashapon() { readGashaponXML(); }
    void readGashaponXML();

    // ---- The table. What it lacks answers null, "" or 0.
    const _strGashapon* getGashaponByID(int id) const;
    bool hasGashPonByID(int id) const { return getGashaponByID(id); }
    bool hasGashponByIDAndType(int id, int type) const;
    const _strGashapon* getGashaponByThreeType(int type, int priceType, int mode) const;  // the first
    bool hasGashaponByThreeType(int type, int priceType, int mode) const {
        return getGashaponByThreeType(type, priceType, mode);
    }
    bool hasGashaponBytype(int type, int priceType) const;
    bool hasGashaponByType(int type) const;  // for gold or diamonds
    std::string getGashaponBigImage(int id) const;
    float getGashaponBigImageOffsetY(int id) const;
    std::string getGashaponBottomTitle(int id) const;
    const _strButtleSpine* getButtleSpineByGenID(int id) const;

    // ---- Free draws, out of the common data, which the server sends unasked
    std::vector<int> getGashaponsCommdata() const;  // the ids that matter
    void getGashaponValueFromServerByKey() {}
    void setScGashaponsFromCommdata();
    const _strScGashapon* getScGashaponByID(int id) const;
    const std::map<int, _strScGashapon>& getScGashapons() const { return scGashapons; }
    void setScGashapon(const _strScGashapon& state) { scGashapons.emplace(state.id, state); }  // unless it has one
    void clearScGashapons() { scGashapons.clear(); }
    bool haveFreeRed() const;  // a free draw waits

    // ---- Drawing
    bool BeginGashapon(int id);  // whatever the player has: the server checks the price. Whether it went out
    void addRewardVec(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void addButtleGumLayer();
    ButtleGum* getButtleGumLayer() const;
    void showMachine(int type, int cost);  // opens the screen on the first of that _BubbleType and _BubbleCost

private:
    void readButtleGum();
    void widenBounds(const _strGashapon& machine);

    std::map<int, _strGashapon> machines;
    std::map<int, _strScGashapon> scGashapons;
    std::vector<_strButtleSpine> buttleSpines;
};
