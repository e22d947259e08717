#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <set>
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
    struct Room {
        uint32_t id;
        std::string name;
        uint32_t password = 0, popularity = 0, size = 18;
    };
    struct Seed {
        uint32_t kind, plantedAt;
    };
    using Mission = std::array<uint32_t, 3>;  // chapter, number, kind
    enum : uint32_t { kStamina = 400'001, kGold = 400'002, kDiamonds = 400'003, kExperience = 400'008 };

    uint32_t userId = 0;  // 0: no role was created yet
    std::string nick;
    uint32_t sex = 0;
    uint32_t createdAt = 0;

    uint32_t money = 20'000, diamonds = 500, diamondsBought = 0, experience = 0, stamina = 30;
    uint32_t title = 0, birthday = 0, defaultRoom = 1, flowerFood = 0, popularity = 0, flowerPots = 3;
    std::string greeting, housekeeper;

    std::map<uint32_t, int32_t> items;  // counts by item id; clothes and furniture count here too
    uint32_t lastClothUid = 1000;
    std::vector<Cloth> clothes;        // those that are worn
    std::vector<Furniture> furniture;  // the pieces that stand in a room
    uint32_t lastFurnitureUid = 5000;
    std::vector<Room> rooms{{1, ""}};
    uint32_t partner = 0;                       // the other half of a couple
    uint32_t visitedHome = 0, visitedRoom = 0;  // whose room the player is in; 0 none
    std::map<uint32_t, uint32_t> likes;         // that the player gave to others' homes
    std::map<uint32_t, Seed> seeds;             // by flower pot
    std::map<uint32_t, uint32_t> flowerSizes;   // by room
    std::set<uint32_t> flowersGiven;            // to whom, today
    uint32_t visitedCourtyard = 0, courtyardsFound = 0;
    uint32_t townMap = 0, townCopy = 0;
    std::vector<Skill> skills;
    std::map<uint32_t, uint32_t> commonData{{70'000'032, 5}};  // digs left in the town

    struct Acquaintance {
        uint32_t relation = 0;  // 1 friend, 2 on the black list
        uint32_t intimacy = 0, staminaSent = 0;
    };
    std::map<uint32_t, Acquaintance> acquaintances;  // by user id
    struct Mail {
        uint32_t id, sender;
        std::string title, content;
        std::map<uint32_t, int32_t> items;
        uint32_t sentAt = 0;
        bool read = false;
    };
    std::vector<Mail> mails;
    uint32_t lastMail = 0;
    std::string wish;  // for a partner
    uint32_t wishedAt = 0;
    std::vector<uint32_t> labels;
    std::set<uint32_t> titles;
    struct Feelings {
        uint32_t love = 0, rewards = 0;
        bool invited = false;
    };
    std::map<uint32_t, Feelings> characters;  // of the town, and what they think of the player
    uint32_t giftsToday = 0;

    std::map<Mission, uint32_t> missionGrades;       // the best: 1 failed, 2 or more passed, 3 or more can be swept
    std::set<std::array<uint32_t, 3>> rewardsTaken;  // a command, and what it was asked for
    uint32_t arenaScore = 250, duelsLeft = 5, duelsWonInARow = 0, duelsOnSubject = 0;

    // Gold, diamonds, stamina and experience are items too.
    void give(uint32_t itemId, int32_t count) {
        if (uint32_t* amount = value(itemId))
            *amount += static_cast<uint32_t>(count);
        else
            items[itemId] += count;
    }
    int32_t count(uint32_t itemId) {
        const uint32_t* amount = value(itemId);
        return amount ? static_cast<int32_t>(*amount) : items[itemId];
    }

private:
    uint32_t* value(uint32_t itemId) {
        switch (itemId) {
            case kStamina: return &stamina;
            case kGold: return &money;
            case kDiamonds: return &diamonds;
            case kExperience: return &experience;
            default: return nullptr;
        }
    }
};
