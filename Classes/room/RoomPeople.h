#pragma once

#include "Classes/core/player/Surroundings.h"
#include "engine/base/Geometry.h"

class virtualHelloWorld;
class virtualPlayer;

// Avatars from the records of the session, for every kind of room.
namespace room_people {

RoomUser self(const Outfit& clothes);
virtualPlayer* create(virtualHelloWorld& room, const RoomUser& user, Point tile);  // on the floor, and dressed
void dress(virtualPlayer& avatar, const Outfit& clothes);

}  // namespace room_people
