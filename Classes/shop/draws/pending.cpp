// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/shop/draws/ButtleGum.h"
#include "Classes/shop/draws/showListLayer.h"

void ButtleGum::openOnce() { PENDING(); }
void ButtleGum::setLayerType(int, int) { PENDING(); }
void ButtleGum::refreshHaveShow() { PENDING(); }
void ButtleGum::showAction(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

void showListLayer::createShowListLayer(int) { PENDING(); }
