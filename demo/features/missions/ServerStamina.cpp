// Stamina grows back. The client is only told when the clock began, and counts along by itself.
#include <utility>

#include "Classes/core/player/Counters.h"
#include "Classes/net/cmd/Mission.h"
#include "Classes/net/cmd/Session.h"
#include "demo/server/Answers.h"

namespace {

constexpr uint32_t kFull = 30;
constexpr uint32_t kSecondsAPoint = 300;

struct StaminaShare {
    bool grows = false;
    uint32_t since = 0;
};

// Much time may pass at once: the device slept.
void awaitPoint(Session& session) {
    const uint32_t next = session.player.share<StaminaShare>().since + kSecondsAPoint;
    session.after(static_cast<float>(next - serverTime()), [](Session& later) {
        PlayerState& player = later.player;
        auto& [grows, since] = player.share<StaminaShare>();
        if (!later.entered) return;
        for (; player.stamina < kFull && serverTime() >= since + kSecondsAPoint; since += kSecondsAPoint)
            ++player.stamina;
        player.commonData[counter::kPowerTime] = since;
        grows = player.stamina < kFull;
        if (grows) awaitPoint(later);
    });
}

void startClock(Session& session) {
    auto& [grows, since] = session.player.share<StaminaShare>();
    if (session.player.stamina >= kFull || std::exchange(grows, true)) return;
    since = serverTime();
    session.setData(counter::kPowerTime, since);
    awaitPoint(session);
}

// The wait has ended with the last connection.
void startAnew(Session& session) {
    session.player.share<StaminaShare>().grows = false;
    startClock(session);
}

const Afterwards spent{{cmd::kGradeMission, startClock}, {cmd::kSweepMission, startClock}, {cmd::kRelogin, startAnew}};
const AtLogin entered{Session::Deed(startAnew)};

}  // namespace
