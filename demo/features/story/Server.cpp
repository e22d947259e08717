// The server only keeps the position in the story, as common data that the client sets.
#include "demo/server/Answers.h"

namespace {

void standAt(PlayerState& player, uint32_t room) {
    constexpr uint32_t kRoom = 80'005'001, kTask = 80'005'002;
    player.commonData[kRoom] = room;
    player.commonData[kTask] = 1;
}

const Owns everybody{[](PlayerState& player) { standAt(player, 20'301); }};
const Owns advanced{"advanced", [](PlayerState& player) { standAt(player, 20'501); }};

}  // namespace
