#include "Classes/ui/widgets/UICommonFunction.h"

#include "Classes/ui/CommonUtils.h"
#include "engine/draw/Label.h"

struct TextLook {
    Color3 fill, outline;
    float outlineWidth, copyDistance;
};

static const TextLook* findLook(int type) {
    constexpr Color3 kBrown{145, 121, 103}, kCream{243, 227, 195}, kDark{107, 90, 78};
    static constexpr TextLook kLooks[] = {
        {kBrown, kCream, 1, 1}, {kWhite, kDark, 2, 2}, {kWhite, kDark, 1, 1}, {kBrown, kCream, 0, 2}};
    return type >= 1 && type <= 4 ? &kLooks[type - 1] : nullptr;
}

void UICommonFunction::setLabelTTFColorAndStrokeByType(Label* label, int type) {
    const TextLook* look = findLook(type);
    if (look && look->outlineWidth > 0) setLabelTTFColorAndStroke(label, look->fill, look->outline, look->outlineWidth);
}

void UICommonFunction::setLabelTTFColorAndStroke(Label* label, Color3 fill, Color3 outline, float width) {
    if (!label) return;
    label->setFontFillColor(fill);
    label->enableOutline(outline, width);
}

void UICommonFunction::newLabelStrokeFunc(Label* label, int type) {
    const TextLook* look = findLook(type);
    if (!label || !look) return;
    label->disableOutline();
    label->setFontFillColor(look->fill);
    label->newEnableStrokeWithColor(look->outline, look->copyDistance);
}

float UICommonFunction::getScreenOffsetY() { return CommonUtils::getScreenOffsetY(); }
