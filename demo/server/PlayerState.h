#pragma once

#include <any>
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

// What the server knows of its one player, as far as all features share it. Tests set it up before the player enters,
// and look at it afterwards.
struct PlayerState {
    struct Cloth {
        uint32_t id, clothId, worn;  // worn: 0 in the wardrobe, 1 by the player, 2 by the housekeeper
    };
    struct Furniture {
        uint32_t id, furnitureId, room;  // room 0: in the bag
        uint32_t direction, x, y, z;
    };
    enum : uint32_t { kStamina = 400'001, kGold = 400'002, kDiamonds = 400'003, kExperience = 400'008 };
    static constexpr uint32_t kPartner = 70'000'025;  // in the common data: the other half of a couple

    // "new" has no role yet; "advanced" is past every lock and owns some of everything. None for another name.
    static std::optional<PlayerState> named(const std::string& name);
    static std::vector<std::string> names();

    uint32_t userId = 0;  // 0: no role was created yet
    int day = 0;          // of the latest request, 0 before the first: see EachDay
    std::string nick;
    uint32_t sex = 0;  // 0 boy, 1 girl
    uint32_t createdAt = 0;
    void createRole(const std::string& name, uint32_t chosenSex);  // in the first outfit

    uint32_t money = 20'000, diamonds = 500, diamondsBought = 0, experience = 0, stamina = 30;
    uint32_t title = 0, birthday = 0, defaultRoom = 1, flowerFood = 0, popularity = 0, flowerPots = 3;
    std::string greeting, housekeeper;

    std::map<uint32_t, int32_t> items;   // counts by item id; clothes and furniture count here too
    std::map<uint32_t, uint32_t> gotAt;  // when each came last
    std::vector<Cloth> clothes;          // those that are worn
    std::vector<Furniture> furniture;    // the pieces that stand in a room
    uint32_t lastClothUid = 1000, lastFurnitureUid = 5000;
    // Gold, diamonds, stamina and experience are items too.
    void give(uint32_t itemId, int32_t count);
    int32_t count(uint32_t itemId);
    void giveAndWear(const std::vector<uint32_t>& clothIds, uint32_t wearer);
    std::vector<uint32_t> outfit() const;  // what the player wears, by the clothes' kinds

    std::map<uint32_t, uint32_t> commonData;
    uint32_t data(uint32_t key) const;  // 0 for a key that was never set
    uint32_t partner() const { return data(kPartner); }
    std::map<uint32_t, std::map<uint32_t, uint32_t>> dataOfOthers;  // the same of other people, by their ids
    std::set<std::array<uint32_t, 3>> rewardsTaken;                 // a command, and what it was asked for

    // A feature's own part of the state: a struct from its Share.h, made when it is first asked for.
    template <class Share>
    Share& share() {
        return std::any_cast<Share&>(findShare<Share>());
    }
    template <class Share>
    const Share& share() const {
        return std::any_cast<const Share&>(findShare<Share>());
    }

private:
    template <class Share>
    std::any& findShare() const {
        std::any& found = shares_[typeid(Share)];
        if (!found.has_value()) found = Share();
        return found;
    }
    uint32_t* value(uint32_t itemId);

    mutable std::map<std::type_index, std::any> shares_;
};

// What a feature gives a named player, or without a name every player. It comes on top of role, purse and outfit; the
// features take their turns in no particular order.
//
//   const Owns advanced{"advanced", [](PlayerState& player) { player.share<ArenaShare>().score = 400; }};
class Owns {
public:
    using Gift = std::function<void(PlayerState&)>;
    Owns(const std::string& player, Gift gift);
    explicit Owns(Gift gift) : Owns({}, std::move(gift)) {}
};

// What a feature gives every player anew each day: at first, and with the first request after each midnight. Nothing is
// told unasked.
//
//   const EachDay duels{[](PlayerState& player) { player.share<ArenaShare>().duelsLeft = kDuelsADay; }};
class EachDay {
public:
    explicit EachDay(Owns::Gift renew);
    static void keepUp(PlayerState& player);
};
