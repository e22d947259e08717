// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/mission/daily/DailyMissionLayer.h"

DailyMissionLayer* DailyMissionLayer::create() {
    PENDING();
    return nullptr;
}
void DailyMissionLayer::setSelectTab(int) { PENDING(); }
void DailyMissionLayer::showCpLayer() { PENDING(); }
