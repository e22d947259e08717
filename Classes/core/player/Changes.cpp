#include "Classes/core/player/Changes.h"

#include <utility>

#include "Classes/core/GameEventListener.h"
#include "engine/base/NotificationCenter.h"
#include "engine/base/Platform.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"

static bool isDue = false;

static void tell() {
    if (director().getTouchDispatcher().isAnyDown()) return runOnMainThread(tell);
    isDue = false;
    GameEventListener::getInstance()->tellListeners(kPlayerChanged);
    NotificationCenter::get().post("ALL_MONEY_CHANGED");
}

void playerChanged() {
    if (!std::exchange(isDue, true)) runOnMainThread(tell);
}
