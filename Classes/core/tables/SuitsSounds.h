#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

struct SoundObj {
    std::string name;  // with ".mp3"
    int percent = 0;   // the weight
};

struct TypeAndPercent {
    int type = 0;     // of an expression
    int percent = 0;  // the weight
};

struct ExpressionObj {
    int type = 0;
    std::string name;
    std::string action;  // of the figure's skeleton
    bool useDefault = false;
    std::vector<SoundObj> sounds;
};

struct TouchPosObj {
    int type = 0;  // where the figure was touched
    bool useDefault = false;
    std::vector<TypeAndPercent> expressions;
};

struct SuitsSoundsObj {
    int suitId = 0;
    bool hasSound = false;
    bool hasEffect = false;
    std::string suitAction;   // when it is put on
    std::string daijiAction;  // while nothing happens
    std::map<int, ExpressionObj> expressions;
    std::map<int, TouchPosObj> touchPositions;
};

// How the dressed figure moves and speaks in a complete suit, from "table/suitsSound.xml". Suits without an entry, and
// touches without one, use the figure's defaults.
class SuitsSounds : public Object, public CSingleton<SuitsSounds> {
public:
    SuitsSounds() { readSuitsSoundsXML(); }
    void readSuitsSoundsXML();

    const SuitsSoundsObj* getSuitSoundInfo(int suitId) const;
    bool isSuitExist(int suitId) const { return getSuitSoundInfo(suitId); }
    bool isSuitHasSound(int suitId) const;
    bool isSuitHasEffect(int suitId) const;
    const std::string& getSuitAction(int suitId) const;
    const std::string& getSuitDaijiAction(int suitId) const;
    bool isSuitHasAction(int suitId) const { return !getSuitAction(suitId).empty(); }
    bool isSuitHasDaijiAction(int suitId) const { return !getSuitDaijiAction(suitId).empty(); }

    const std::string& getActionNameBySuitIdAndType(int suitId, int type) const;
    const std::vector<SoundObj>* getSoundListBySuitIdAndType(int suitId, int type) const;
    std::string getSoundNameBySuitIdAndTypeWithRandom(int suitId, int type) const;  // by weight; "" when there is none
    bool useDefault(int suitId, int type) const;

    const std::vector<TypeAndPercent>* getExpressVecByTouchPos(int suitId, int position) const;
    int getExpressIdWithTouchPos(int suitId, int position) const;  // by weight; −1 when there is none
    bool useDefaultExpressWithTouchPos(int suitId, int position) const;

private:
    const ExpressionObj* findExpression(int suitId, int type) const;
    const TouchPosObj* findTouchPosition(int suitId, int position) const;

    std::map<int, SuitsSoundsObj> suits_;
};
