// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/story/ZoomControllerLayer.h"
#include "Classes/story/uiLayer_new.h"

void ZoomControllerLayer::enterMissionRoom(int, bool) { PENDING(); }

void uiLayer_new::setTargetBtn(float) { PENDING(); }

void ZoomControllerLayer::cameraStopFollowTargetNPC() { PENDING(); }
