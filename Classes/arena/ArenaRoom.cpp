// The room of the arena's opponents as a kind of room.
#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/arena/AreanUILayer.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/room/RoomKind.h"

static const RoomKind kind(WORLD_TYPE_AREAN, {.load = [] { arena().initAreanRoomInfo(); },
                                              .build = AreanHelloWorld::create,
                                              .addDisplay = [] { AreanUILayer::createAreanUILayer(); },
                                              .name = [] { return "ArenaScene"; },
                                              .openingScale = 1.5f});
