// The server only keeps the position in the story, as common data that the client sets.
#include "Classes/core/player/Counters.h"
#include "demo/server/Answers.h"

namespace {

void standAt(PlayerState& player, uint32_t room) {
    player.commonData[counter::kStoryRoom] = room;
    player.commonData[counter::kStoryTask] = 1;
}

const Owns everybody{[](PlayerState& player) { standAt(player, 20'301); }};
const Owns advanced{"advanced", [](PlayerState& player) { standAt(player, 20'501); }};

}  // namespace
