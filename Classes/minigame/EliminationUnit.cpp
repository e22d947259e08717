#include "Classes/minigame/EliminationUnit.h"

#include "Classes/minigame/ASTables.h"
#include "engine/base/Platform.h"
#include "engine/scene/Touch.h"

namespace {
constexpr unsigned kColors = 5;
constexpr eEliminationUnitType kFirstBlock = 6;
}  // namespace

EliminationUnit* EliminationUnit::createUnit(int row, int col, unsigned unitId) {
    if (unitId == 0) unitId = getRandColor();
    const ASElement* element = ASElement::getASElementByID(unitId);
    if (!element) return nullptr;
    auto* unit = make<EliminationUnit>();
    unit->setRow(row);
    unit->setCol(col);
    unit->setUnitType(static_cast<eEliminationUnitType>(element->getUnsignedIntValue(ASElement::kType)));
    unit->setUnitID(unitId);
    unit->setUnitFrameByState(kUnitNormal);
    return unit;
}

unsigned EliminationUnit::getRandColor() { return platform().random() % kColors + 1; }

void EliminationUnit::setUnitFrameByState(eEliminationUnitState state) {
    constexpr unsigned kPictures[] = {ASElement::kNormalPicture, ASElement::kSelectedPicture, ASElement::kThirdPicture};
    setUnitState(state);
    const ASElement* element = ASElement::getASElementByID(getUnitID());
    const std::string* stem = element ? element->getString(kPictures[state]) : nullptr;
    if (stem && !stem->empty()) setPicture(format("%s.png", *stem));
}

bool EliminationUnit::isCanSelectUnit() const { return getUnitType() < kFirstBlock; }

bool EliminationUnit::isRealClick(const Touch* touch) const {
    return isOpaqueAt(touch->getLocation() - Point(0, kBelowFinger));
}
