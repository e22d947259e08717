#pragma once

#include "Classes/core/player/RoomUsers.h"

class virtualHelloWorld;
class virtualPlayer;

// Who is in a room and what they do there, as the servers of homes and of the town tell it. The people of MyTools and
// the avatars of the room being shown are kept in step.
namespace RoomPresence {

// An avatar of somebody who has arrived stands here until their first walk.
constexpr int kNowhere = 9999;

virtualHelloWorld* getRoom();  // the one being shown, or null
virtualPlayer* findAvatar(const virtualHelloWorld* room, int userId);
void tell(const char* textKey);  // in a dialog over the room

void arrive(RoomUser user, bool hereNow);  // hereNow: the player is where this happens
void walk(int userId, int x, int y);
void useFurniture(int userId, int furnitureUid, int seat);  // from 1 on; without such a seat they stand up
void leave(int userId);

}  // namespace RoomPresence
