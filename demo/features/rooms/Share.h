#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "demo/server/People.h"
#include "demo/server/PlayerState.h"
#include "sharedata.pb.h"

class Session;

struct RoomShare {
    static constexpr uint32_t kSmallest = 18, kOfCouple = 1000;
    struct Room {
        uint32_t id;
        std::string name;
        uint32_t password = 0, popularity = 0, size = kSmallest;
    };
    std::vector<Room> rooms{{1, ""}};
    Room couplesRoom{kOfCouple, ""};                     // named after both until they choose a name
    uint32_t visitedHome = 0, visitedRoom = 0;           // whose room the player is in; 0 none
    Standings present;                                   // who is there
    std::vector<PlayerState::Furniture> partnersPieces;  // in the couple's home
    std::map<uint32_t, uint32_t> likes;                  // that the player gave to others' homes
};

RoomShare::Room* findRoom(PlayerState& player, uint32_t id);  // of the player's own; null when there is none
RoomShare::Room roomOf(const PlayerState& player, const Person& owner);

// The furniture of the others' rooms, and of the player's first.
const std::vector<PlayerState::Furniture>& simpleRoom();
// Gives the player these pieces and puts them up; answers them as they stand.
std::vector<PlayerState::Furniture> furnishSimply(PlayerState& player, uint32_t wallpaper = 0);  // 0: the usual
// Gives and puts up what no room is without: wallpaper, floor and door.
void furnishBarely(PlayerState& player, uint32_t room);

// The player's pieces go back into the bag, and the client is told.
void giveUpCoupleHome(Session& session);

using Furnitures = google::protobuf::RepeatedPtrField<shareproto::furniture_info_t>;
void describePiece(const PlayerState::Furniture& piece, uint32_t owner, Furnitures* into);

template <class Record>
void describeRoom(const RoomShare::Room& room, Record* into) {
    into->set_roomid(room.id);
    into->set_name(room.name);
    into->set_passwd(room.password);
    into->set_popularity(room.popularity);
    into->set_scale(room.size);
}
