// The courtyard as a kind of room.
#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/HomeScene/courtyard/tingyuan_HelloWorldScene.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/room/RoomKind.h"

static const RoomKind kind(WORLD_TYPE_TINGYUAN, {.load = [] { TingYuanManager::getInstance()->initTingYuanRoomData(); },
                                                 .build = tingyuan_HelloWorldScene::create,
                                                 .name = [] { return "GardenScene"; },
                                                 .openingScale = 1,
                                                 .openingSeconds = 0,
                                                 .oneFinger = true,
                                                 .onPicture = true});
