#include "Classes/core/player/furnitureItemDetail.h"

furnitureItemDetail* furnitureItemDetail::copy(const furnitureItemDetail* source) {
    return source ? make<furnitureItemDetail>(*source) : nullptr;
}

void furnitureItemDetail::onlyCopy(furnitureItemDetail* target, const furnitureItemDetail* source) {
    if (!target || !source) return;
    auto positions = target->interactionPositions;
    positions.insert(positions.end(), source->interactionPositions.begin(), source->interactionPositions.end());
    *target = *source;
    target->interactionPositions = std::move(positions);
}
