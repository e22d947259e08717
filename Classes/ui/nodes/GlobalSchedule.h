#pragma once

#include "engine/base/Object.h"

// Frees the textures that nobody uses any more, a moment after a screen full of pictures has closed.
//   GlobalSchedule::start(0.3f, 0, false);
class GlobalSchedule : public Object {
public:
    static void start(float interval, float delay, bool repeat);  // in place of an earlier one
    static void stop();
    static void pause();
    static void resume();
    void globalUpdate(float seconds);

private:
    bool repeats_ = false;
    static Ref<GlobalSchedule> m_pSch;
};
