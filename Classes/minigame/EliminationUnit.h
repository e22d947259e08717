#pragma once

#include "Classes/core/Property.h"
#include "engine/draw/Sprite.h"

using eEliminationUnitType = int;  // from the table of elements; 6 and above are blocks
enum eEliminationUnitState { kUnitNormal = 0, kUnitSelected = 1, kUnitThirdLook = 2 };

// One piece on the match-three board.
class EliminationUnit : public Sprite {
    PROPERTY(eEliminationUnitType, UnitType)
    PROPERTY(eEliminationUnitState, UnitState)
    PROPERTY(int, Row)
    PROPERTY(int, Col)
    PROPERTY(unsigned, UnitID)
    PROPERTY(bool, IgnoreCheck)  // it is in a group already
    PROPERTY(bool, DestroyIng)

public:
    static constexpr float kBelowFinger = 40;  // where a touch is taken to point

    static EliminationUnit* createUnit(int row, int col, unsigned unitId);  // 0: any; null for an unknown one
    static unsigned getRandColor();

    void setUnitFrameByState(eEliminationUnitState state);
    bool isCanSelectUnit() const;
    bool isRealClick(const Touch* touch) const;
};
