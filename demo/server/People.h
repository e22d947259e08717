#pragma once

#include <cstdint>
#include <map>
#include <vector>

// The other players of the demo's world. They live on the server alone.
struct Person {
    uint32_t id;
    const char* nick;
    uint32_t sex;  // 0 boy, 1 girl
    uint32_t duelScore;
    std::vector<uint32_t> clothes;
};
const std::vector<Person>& people();
const Person* findPerson(uint32_t id);  // null when there is none

// Where somebody is in a room: the tile, and the seat that they have taken.
struct Standing {
    uint32_t x = 0, y = 0;
    uint32_t furniture = 0, seat = 0;
};
using Standings = std::map<uint32_t, Standing>;  // by the ids of who is there, the player's too

// As worn clothes, into a repeated field of cloths.
template <class Cloths>
void dress(const std::vector<uint32_t>& clothIds, Cloths* into) {
    for (uint32_t id : clothIds) {
        auto* cloth = into->Add();
        cloth->set_id(static_cast<uint32_t>(into->size()));
        cloth->set_cloth_id(id);
        cloth->set_target_type(1);
    }
}
