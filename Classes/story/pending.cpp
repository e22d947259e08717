// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/story/ZoomControllerLayer.h"

void ZoomControllerLayer::enterMissionRoom(int, bool) { PENDING(); }
