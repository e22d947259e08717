#include "Classes/ui/nodes/GlobalSchedule.h"

#include "engine/base/Scheduler.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Director.h"

Ref<GlobalSchedule> GlobalSchedule::m_pSch;

void GlobalSchedule::start(float interval, float delay, bool repeat) {
    stop();
    m_pSch = make<GlobalSchedule>();
    m_pSch->repeats_ = repeat;
    director().getScheduler().schedule(method(m_pSch.get(), &GlobalSchedule::globalUpdate), interval,
                                       repeat ? Scheduler::kForever : 0, delay);
}

void GlobalSchedule::stop() {
    if (m_pSch) director().getScheduler().unscheduleAll(m_pSch);
    m_pSch = nullptr;
}

void GlobalSchedule::pause() { director().getScheduler().pause(m_pSch); }
void GlobalSchedule::resume() { director().getScheduler().resume(m_pSch); }

void GlobalSchedule::globalUpdate(float) {
    TextureCache::get().removeUnused();
    if (!repeats_) stop();
}
