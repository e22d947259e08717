#include "demo/play/Books.h"

#include <map>

#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/room/RoomStage.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "demo/features/arena/Share.h"
#include "demo/features/courtyard/Share.h"
#include "demo/features/friends/Share.h"
#include "demo/features/rooms/Share.h"
#include "demo/features/town/Share.h"
#include "demo/server/PlayerState.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"

namespace {

// An entry for each thing; what is "0" may as well be missing.
using Books = std::map<std::string, std::string>;

std::string place(const std::string& kind, auto... numbers) {
    std::string name = kind;
    ((name += format(" %d", numbers)), ...);
    return name;
}

std::string placeShown() {
    const bool hasAvatar = [] {
        auto* room = sceneChild<virtualHelloWorld>({room_stage::kRootTag, room_stage::kRoomTag});
        return !room || room->getModePlace() || (room->getPlayer1() && room->getPlayer1()->isRunning());
    }();
    std::string name = "elsewhere";
    switch (whereIsThePlayer()) {
        case Whereabouts::Home: name = place("home", me().sc_nowUserID, me().sc_nowRoomID); break;
        case Whereabouts::Courtyard:
            name = place("courtyard", TingYuanManager::getInstance()->getTingYuanOwnerUserId());
            break;
        case Whereabouts::Town: name = place("map", me().getTownMap()); break;
        default: break;
    }
    return hasAvatar ? name : name + ", without the avatar";
}

std::string placeOf(const PlayerState& player) {
    const auto& home = player.share<RoomShare>();
    std::string name;
    if (home.visitedHome) name += place("home", home.visitedHome, home.visitedRoom);
    if (uint32_t owner = player.share<CourtyardShare>().visited) name += place("courtyard", owner);
    if (uint32_t map = player.share<TownShare>().map) name += place("map", map);
    return name.empty() ? "elsewhere" : name;
}

std::string planted(uint32_t kind, uint32_t flowers) { return format("%d flowers of kind %d", flowers, kind); }

// The player's own seeds are the scripts'.
void listSeeds(Books& books) {
    ScriptEngine::get().runString(
        "seedsForBooks = {} for pot, seed in pairs(game:getModel('TingYuanModel').own) do "
        "seedsForBooks['pot ' .. pot] = ('%d flowers of kind %d'):format(seed.reward_num, seed.seed_id) end");
    auto seeds = ScriptEngine::get().getGlobal("seedsForBooks");
    if (auto* byPot = dynamic_cast<Dictionary*>(seeds.get()))
        for (const std::string& pot : byPot->keys()) books[pot] = byPot->get<String>(pot)->value;
}

// What is left of the day, and the player's own values. Progress is counted by the server, and screens ask for it anew.
bool isTold(uint32_t counter) {
    const uint32_t group = counter / 1'000'000;
    return (group == 11 || group == 70) && commonDataManager::getInstance()->hasCommonData(static_cast<int>(counter));
}

Books booksOfClient(const PlayerState& server) {
    const Bag& bag = me().bag;
    Books books{{"place", placeShown()},
                {"gold", std::to_string(me().money)},
                {"diamonds", std::to_string(me().diamond)},
                {"stamina", std::to_string(me().powerValue)},
                {"experience", std::to_string(me().exp)}};
    std::map<int, int> counts;
    for (const auto& cloth : bag.clothes) ++counts[cloth.itemId];
    for (const auto& piece : bag.furniture) ++counts[piece.itemId];
    for (const auto& item : bag.items) counts[item.itemId] += item.count;
    for (auto [id, count] : bag.virtualItem)
        if (itemKind(id) == ItemKind::Token) counts[id] += count;
    for (auto [id, count] : counts) books[place("item", id)] = std::to_string(count);
    for (const Outfit* worn : {&bag.worn, &bag.wornByHousekeeper})
        for (const auto& cloth : *worn)
            books[place("cloth", cloth.uid)] = format("%d on %d", cloth.itemId, cloth.state);
    for (const auto& piece : bag.furniture)
        if (piece.room) books[place("piece", piece.uid)] = format("%d in room %d", piece.itemId, piece.room);
    for (const auto& skill : me().skills)
        books[place("skill", skill.id)] = place("card", skill.quality, skill.level, skill.slot);
    if (server.share<FriendShare>().isTold)
        for (const auto& one : me().friends) books[place("friend", one.userId)] = "yes";
    for (const auto& [key, value] : server.commonData)
        if (isTold(key))
            books[place("counter", key)] = std::to_string(commonDataManager::getInstance()->getCommonDataValue(key));
    if (searchEmenyDat::getInstance()->getSeason_id())
        books["duels"] = std::to_string(searchEmenyDat::getInstance()->getPvp_times());
    listSeeds(books);
    return books;
}

Books booksOfServer(const PlayerState& player) {
    Books books{{"place", placeOf(player)},
                {"gold", std::to_string(player.money)},
                {"diamonds", std::to_string(player.diamonds)},
                {"stamina", std::to_string(player.stamina)},
                {"experience", std::to_string(player.experience)}};
    for (auto [id, count] : player.items) books[place("item", id)] = std::to_string(count);
    for (const auto& cloth : player.clothes)
        books[place("cloth", cloth.id)] = format("%d on %d", cloth.clothId, cloth.worn);
    for (const auto& piece : player.furniture)
        books[place("piece", piece.id)] = format("%d in room %d", piece.furnitureId, piece.room);
    for (const auto& skill : player.share<ArenaShare>().skills)
        books[place("skill", skill.id)] = place("card", skill.quality, skill.level, skill.slot);
    const auto& friends = player.share<FriendShare>();
    for (const auto& [id, known] : friends.acquaintances)
        if (friends.isTold && known.relation == FriendShare::kFriend) books[place("friend", id)] = "yes";
    for (const auto& [key, value] : player.commonData)
        if (isTold(key)) books[place("counter", key)] = std::to_string(static_cast<int>(value));
    if (searchEmenyDat::getInstance()->getSeason_id())
        books["duels"] = std::to_string(player.share<ArenaShare>().duelsLeft);
    for (const auto& [pot, seed] : player.share<CourtyardShare>().seeds)
        books[place("pot", pot)] = planted(seed.kind, seed.flowers);
    return books;
}

}  // namespace

std::string compareBooks(const PlayerState& server) {
    Books here = booksOfClient(server), there = booksOfServer(server);
    for (const auto& [name, value] : there) here.try_emplace(name, "0");
    std::string differences;
    for (const auto& [name, value] : here) {
        auto found = there.find(name);
        const std::string other = found == there.end() ? "0" : found->second;
        if (value != other) differences += name + ": " + value + ", on the server " + other + "\n";
    }
    return differences;
}
