// Stamina grows back. The client is only told when the clock began, and counts along by itself.
#include <utility>

#include "Classes/core/player/Counters.h"
#include "Classes/net/cmd/Mission.h"
#include "Classes/net/cmd/Session.h"
#include "demo/server/Answers.h"

namespace {

constexpr uint32_t kFull = 30;
constexpr float kSecondsAPoint = 300;

struct StaminaShare {
    bool grows = false;
};

void awaitPoint(Session& session) {
    session.after(kSecondsAPoint, [](Session& later) {
        PlayerState& player = later.player;
        if (!later.entered) return;
        if (player.stamina < kFull) ++player.stamina;
        player.share<StaminaShare>().grows = player.stamina < kFull;
        if (player.stamina < kFull) awaitPoint(later);
    });
}

void startClock(Session& session) {
    if (session.player.stamina >= kFull || std::exchange(session.player.share<StaminaShare>().grows, true)) return;
    session.setData(counter::kPowerTime, serverTime());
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
