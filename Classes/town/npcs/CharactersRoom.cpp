// A character's room, in which the player brings gifts, as a kind of room.
#include "Classes/core/player/MyTools.h"
#include "Classes/room/RoomKind.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/town/npcs/npcUILayer.h"

static void tapCharacter(virtualPlayer* character) {
    if (character->getUserID() == npcs().getCurrentNPC()) npcs().enter_npc_send_gift_layer();
}

static const RoomKind kind(WORLD_TYPE_NPC_ROOM, {.load = [] { npcs().enter_npc_room(npcs().getCurrentNPC()); },
                                                 .addDisplay = [] { npcUILayer::createnpcUILayer(); },
                                                 .tapCharacter = tapCharacter});
