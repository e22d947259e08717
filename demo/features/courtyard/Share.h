#pragma once

#include <cstdint>
#include <map>
#include <set>

struct PlayerState;
namespace homeproto {
class sc_home_enter;
}
namespace shareproto {
class seed_list_t;
}

struct CourtyardShare {
    static constexpr uint32_t kWishesLeft = 11'000'201, kEarlyHarvests = 11'000'202;  // common data

    struct Seed {
        uint32_t kind, plantedAt, flowers;
    };
    struct HouseFlower {
        uint32_t startedAt, fed = 0, ballsTaken = 0;  // a bit for each ball
    };
    std::map<uint32_t, Seed> seeds;                         // by flower pot
    std::map<uint32_t, std::map<uint32_t, Seed>> ofOthers;  // by owner, from the first look on
    std::map<uint32_t, HouseFlower> houseFlowers;           // by room
    std::set<uint32_t> flowersGiven;                        // to whom, today
    uint32_t visited = 0;                                   // whose courtyard the player is in
    uint32_t found = 0;                                     // strangers' courtyards so far
};

void listSeeds(PlayerState& player, uint32_t owner, shareproto::seed_list_t* into);
void listHouseFlowers(PlayerState& player, homeproto::sc_home_enter& reply);
