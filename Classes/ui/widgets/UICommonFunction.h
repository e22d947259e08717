#pragma once

#include "engine/base/Geometry.h"

class Label;

enum _StrokeType : int {
    StrokeType_BrownOnCream = 1,
    StrokeType_WhiteBold = 2,
    StrokeType_White = 3,
    StrokeType_BrownOnCreamBold = 4,  // only for newLabelStrokeFunc
};

// The usual colours and outlines of texts.
class UICommonFunction {
public:
    static void setLabelTTFColorAndStrokeByType(Label* label, int type);
    static void setLabelTTFColorAndStroke(Label* label, Color3 fill, Color3 outline, float width);
    // The text drawn four times behind itself in place of a true outline.
    static void newLabelStrokeFunc(Label* label, int type);
    static float getScreenOffsetY();
};
