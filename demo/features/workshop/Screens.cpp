#include "demo/play/Screens.h"

#include "Classes/fitting/workshop/MakeUpCloth.h"
#include "Classes/fitting/workshop/SelectColorLayer.h"
#include "Classes/fitting/workshop/backPackLayer.h"
#include "demo/play/Playtester.h"

namespace {

void openOn(MAKEUP_TYPE tab) { MakeUpCloth::ceateLayerWithIdAndType(0, tab); }

void inBackpack(Playtester& player, const char* tapped) {
    backPackLayer::createBackPackLayer();
    player.settle();
    player.tap(tapped);
}

const Screens screens{
    {"workshop-make", [] { openOn(MAKEUP_TYPE_MAKE); }},
    {"workshop-advance", [] { openOn(MAKEUP_TYPE_ADVANCE); }},
    {"workshop-dye", [] { openOn(MAKEUP_TYPE_COLOR); }},
    {"workshop-decompose", [] { openOn(MAKEUP_TYPE_RESOLVE); }},
    {"workshop-colours", [] { SelectColorLayer::createSelectColorLayer(200'005, 203'101); }},
    {"backpack", [] { backPackLayer::createBackPackLayer(); }},
    {"backpack-items", [](Playtester& player) { inBackpack(player, "itemsTab"); }},
    {"cloth-tips", [](Playtester& player) { inBackpack(player, "s-200005"); }, "tap outside; tap back"},
};

}  // namespace
