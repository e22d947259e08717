#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// All that the server knows of its one player. Tests set it up before the player enters, and look at it afterwards.
struct PlayerState {
    struct Cloth {
        uint32_t id, clothId, worn;  // worn: 0 in the wardrobe, 1 by the player, 2 by the housekeeper
    };
    struct Furniture {
        uint32_t id, furnitureId, room;  // room 0: in the bag
        uint32_t direction, x, y, z;
    };
    struct Skill {
        uint32_t id, quality, level, slot;
    };

    uint32_t userId = 0;  // 0: no role was created yet
    std::string nick;
    uint32_t sex = 0;
    uint32_t createdAt = 0;

    uint32_t money = 20'000, diamonds = 500, diamondsBought = 0, experience = 0, stamina = 30;
    uint32_t title = 0, birthday = 0, defaultRoom = 1, flowerFood = 0, popularity = 0, flowerPots = 3;
    std::string greeting, housekeeper;

    std::map<uint32_t, int32_t> items;  // counts by item id; clothes and furniture count here too
    std::vector<Cloth> clothes;         // those that are worn
    std::vector<Furniture> furniture;   // the pieces that stand in a room
    std::vector<Skill> skills;
    std::map<uint32_t, uint32_t> commonData;

    void give(uint32_t itemId, int32_t count) { items[itemId] += count; }
};
