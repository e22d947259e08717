#include "demo/play/Books.h"

#include <functional>
#include <map>
#include <type_traits>

#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/core/player/Counters.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/ItemKind.h"
#include "Classes/room/RoomStage.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/shop/vip/VIPManager.h"
#include "Classes/social/mail/EmailManager.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/social/profiles/titleManager.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "Classes/town/npcs/NPCManager.h"
#include "demo/features/arena/Share.h"
#include "demo/features/courtyard/Share.h"
#include "demo/features/friends/Share.h"
#include "demo/features/mail/Share.h"
#include "demo/features/npcs/Share.h"
#include "demo/features/profiles/Share.h"
#include "demo/features/rooms/Share.h"
#include "demo/features/town/Share.h"
#include "demo/server/People.h"
#include "demo/server/PlayerState.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"

namespace {

// What one side says of a thing, by the numbers of what it has several of. "0" may as well be missing.
using Entries = std::map<std::string, std::string>;

template <class... Values>
std::string say(const Values&... values) {
    std::string words;
    auto add = [&words](const std::string& word) { words += (words.empty() || word.empty() ? "" : " ") + word; };
    auto asWord = [](const auto& value) {
        if constexpr (std::is_arithmetic_v<std::decay_t<decltype(value)>>)
            return std::to_string(static_cast<int>(value));
        else
            return std::string(value);
    };
    (add(asWord(values)), ...);
    return words;
}

template <class... Values>
Entries only(const Values&... values) {
    return {{"", say(values...)}};
}

struct Yes {
    const char* operator()(const auto&) const { return "yes"; }
};
template <class List, class Name = std::identity, class Value = Yes>
Entries each(const List& list, Name name = {}, Value value = {}) {
    Entries entries;
    for (const auto& one : list) entries[say(std::invoke(name, one))] = say(std::invoke(value, one));
    return entries;
}
template <class Id, class Value>
Entries each(const std::map<Id, Value>& values) {
    return each(values, &std::pair<const Id, Value>::first, &std::pair<const Id, Value>::second);
}

// ---- Where the player is

Entries placeShown() {
    auto* room = sceneChild<virtualHelloWorld>({room_stage::kRootTag, room_stage::kRoomTag});
    const bool hasAvatar = !room || room->getModePlace() || (room->getPlayer1() && room->getPlayer1()->isRunning());
    const char* missing = hasAvatar ? "" : "without the avatar";
    switch (whereIsThePlayer()) {
        case Whereabouts::Home: return only("home", me().sc_nowUserID, me().sc_nowRoomID, missing);
        case Whereabouts::Courtyard:
            return only("courtyard", TingYuanManager::getInstance()->getTingYuanOwnerUserId(), missing);
        case Whereabouts::Town: return only("map", me().getTownMap(), missing);
        default: return only("elsewhere", missing);
    }
}

Entries placeOf(const PlayerState& player) {
    const auto& home = player.share<RoomShare>();
    std::string places;
    if (home.visitedHome) places = say("home", home.visitedHome, home.visitedRoom);
    if (uint32_t owner = player.share<CourtyardShare>().visited) places = say(places, "courtyard", owner);
    if (uint32_t map = player.share<TownShare>().map) places = say(places, "map", map);
    return only(places.empty() ? "elsewhere" : places);
}

// The others there, and where. The player's own steps may have been refused.
Entries companyHere(const PlayerState&) {
    const Whereabouts here = whereIsThePlayer();
    if (here != Whereabouts::Home && here != Whereabouts::Town) return {};
    Entries company;
    for (const RoomUser& user : me().roomUsers)
        if (findPerson(static_cast<uint32_t>(user.userId))) company[say(user.userId)] = say("at", user.x, user.y);
    return company;
}

Entries companyThere(const PlayerState& player) {
    const auto& home = player.share<RoomShare>();
    const auto& town = player.share<TownShare>();
    Entries company;
    for (const auto& [id, standing] : home.visitedHome ? home.present : town.map ? town.present : Standings())
        if (findPerson(id)) company[say(id)] = say("at", standing.x, standing.y);
    return company;
}

// ---- What the player owns

Entries itemsHere() {
    const Bag& bag = me().bag;
    std::map<int, int> counts;
    for (const auto& cloth : bag.clothes) ++counts[cloth.itemId];
    for (const auto& piece : bag.furniture) ++counts[piece.itemId];
    for (const auto& item : bag.items) counts[item.itemId] += item.count;
    for (auto [id, count] : bag.virtualItem)
        if (itemKind(id) == ItemKind::Token) counts[id] += count;
    return each(counts);
}

Entries clothesHere() {
    Entries worn;
    for (const Outfit* outfit : {&me().bag.worn, &me().bag.wornByHousekeeper})
        worn.merge(
            each(*outfit, &ClothCopy::uid, [](const auto& cloth) { return say(cloth.itemId, "on", cloth.state); }));
    return worn;
}

Entries furnitureHere() {
    auto placed = me().bag.furniture;
    std::erase_if(placed, [](const FurnitureCopy& piece) { return piece.room == 0; });
    return each(placed, &FurnitureCopy::uid,
                [](const auto& piece) { return say(piece.itemId, "in room", piece.room); });
}

std::string flowers(uint32_t kind, uint32_t count) { return say(count, "flowers of kind", kind); }

// The player's own seeds are the scripts'.
Entries seedsHere() {
    ScriptEngine::get().runString(
        "seedsForBooks = {} for pot, seed in pairs(game:getModel('TingYuanModel').own) do "
        "seedsForBooks[tostring(pot)] = ('%d flowers of kind %d'):format(seed.reward_num, seed.seed_id) end");
    Entries seeds;
    auto byPot = ScriptEngine::get().getGlobal("seedsForBooks");
    if (auto* pots = dynamic_cast<Dictionary*>(byPot.get()))
        for (const std::string& pot : pots->keys()) seeds[pot] = pots->get<String>(pot)->value;
    return seeds;
}

// ---- Mail and people

// Whatever else a mail says comes with its text.
Entries mailsHere() {
    Entries mails;
    const auto* box = EmailManager::getInstance();
    for (const auto* list : {&box->systemMails, &box->friendMails})
        mails.merge(each(*list, &MAIL_INFO::id, [](const MAIL_INFO& mail) {
            return say(mail.state & kMailRead ? "read" : "new", mail.state & kMailHasItems ? "with a gift" : "");
        }));
    return mails;
}

Entries mailsThere(const PlayerState& player) {
    return each(player.share<MailShare>().mails, &MailShare::Mail::id, [](const MailShare::Mail& mail) {
        return say(mail.read ? "read" : "new", mail.items.empty() ? "" : "with a gift");
    });
}

Entries acquaintances(const PlayerState& player, uint32_t relation) {
    Entries entries;
    for (const auto& [id, known] : player.share<FriendShare>().acquaintances)
        if (known.relation == relation) entries[say(id)] = "yes";
    return entries;
}

// ---- What is told at the door: until then there is nothing to compare

Entries digsThere(const PlayerState& player) { return only(player.data(counter::kDigsLeft)); }
Entries digsHere(const PlayerState& player) {
    const auto* town = PublicMapManager::getInstance();
    return town->hasCountedDigs() ? only(town->todayDigNumber) : digsThere(player);
}

Entries duelsThere(const PlayerState& player) { return only(player.share<ArenaShare>().duelsLeft); }
Entries duelsHere(const PlayerState& player) {
    return arena().getSeason_id() ? only(arena().getPvp_times()) : duelsThere(player);
}

// ---- The counters

// What is left of the day, and the player's own values. All others count what the player does: they are told when the
// hub is shown.
bool isToldAtOnce(uint32_t counter) {
    const uint32_t group = counter / 1'000'000;
    return group == 11 || group == 70;
}

template <class Value>
Entries counters(const PlayerState& player, bool atOnce, Value value) {
    Entries entries;
    for (const auto& [key, kept] : player.commonData) {
        if (key == counter::kPowerTime) continue;  // told once; from there on each side counts by itself
        if (isToldAtOnce(key) == atOnce && commonDataManager::getInstance()->hasCommonData(static_cast<int>(key)))
            entries[say(key)] = say(value(key, kept));
    }
    return entries;
}
int counterHere(uint32_t key, uint32_t) { return counterValue(static_cast<int>(key)); }
int counterThere(uint32_t, uint32_t value) { return static_cast<int>(value); }

// ---- All of it

struct Subject {
    const char* name;
    Entries (*here)(const PlayerState& player);  // whom few need to know
    Entries (*there)(const PlayerState& player);
    bool onlyInHub = false;
};
using Player = const PlayerState&;

const Subject kSubjects[] = {
    {"place", [](Player) { return placeShown(); }, placeOf},
    {"beside the player", companyHere, companyThere},
    {"gold", [](Player) { return only(me().money); }, [](Player p) { return only(p.money); }},
    {"diamonds", [](Player) { return only(me().diamond); }, [](Player p) { return only(p.diamonds); }},
    {"diamonds bought", [](Player) { return only(VIPManager::getInstance()->getTotalDiamond()); },
     [](Player p) { return only(p.diamondsBought); }},
    {"stamina", [](Player) { return only(me().powerValue); }, [](Player p) { return only(p.stamina); }},
    {"experience", [](Player) { return only(me().exp); }, [](Player p) { return only(p.experience); }},
    {"flower food", [](Player) { return only(me().userPopularity); }, [](Player p) { return only(p.flowerFood); }},
    {"item", [](Player) { return itemsHere(); }, [](Player p) { return each(p.items); }},
    {"cloth", [](Player) { return clothesHere(); },
     [](Player p) {
         return each(p.clothes, &PlayerState::Cloth::id,
                     [](const auto& cloth) { return say(cloth.clothId, "on", cloth.worn); });
     }},
    {"piece", [](Player) { return furnitureHere(); },
     [](Player p) {
         return each(p.furniture, &PlayerState::Furniture::id,
                     [](const auto& piece) { return say(piece.furnitureId, "in room", piece.room); });
     }},
    {"skill",
     [](Player) {
         return each(me().skills, &OwnedSkill::id,
                     [](const auto& skill) { return say(skill.quality, skill.level, skill.slot); });
     },
     [](Player p) {
         return each(p.share<ArenaShare>().skills, &ArenaShare::Skill::id,
                     [](const auto& skill) { return say(skill.quality, skill.level, skill.slot); });
     }},
    {"pot", [](Player) { return seedsHere(); },
     [](Player p) {
         Entries seeds;
         for (const auto& [pot, seed] : p.share<CourtyardShare>().seeds)
             seeds[say(pot)] = flowers(seed.kind, seed.flowers);
         return seeds;
     }},

    {"name", [](Player) { return only(MyTools::getCCStringForKey("userNick")); },
     [](Player p) { return only(p.nick); }},
    {"title", [](Player) { return only(MyTools::getIntegerForKey("titleId")); },
     [](Player p) { return only(p.title); }},
    {"own title", [](Player) { return each(titleManager::getInstance()->getExistTitleId()); },
     [](Player p) { return each(p.share<ProfileShare>().titles); }},

    {"mail", [](Player) { return mailsHere(); }, mailsThere},
    {"friend", [](Player) { return each(me().friends, &Friend::userId); },
     [](Player p) { return acquaintances(p, FriendShare::kFriend); }},
    {"blocked", [](Player) { return each(me().blackList, &Friend::userId); },
     [](Player p) { return acquaintances(p, FriendShare::kOnBlackList); }},
    {"asks to be a friend", [](Player) { return each(me().friendRequests, &FriendRequest::userId); },
     [](Player p) { return each(p.share<FriendShare>().asking); }},
    {"flower given to",
     [](Player) {
         Entries given;
         for (const Person& person : people())
             if (playerInfoDat::getInstance()->findPlayerInSendFlawerList(static_cast<int>(person.id)))
                 given[say(person.id)] = "yes";
         return given;
     },
     [](Player p) { return each(p.share<CourtyardShare>().flowersGiven); }},

    {"love of",
     [](Player) {
         return each(npcs().get_exist_npc_id_vector(), std::identity(),
                     [](int id) { return npcs().get_Exist_NPC_Love_Value(id); });
     },
     [](Player p) { return each(loveOfNeighbours(p)); }},
    {"neighbours' gifts", [](Player) { return only(npcs().get_lasted_send_gift_times()); },
     [](Player p) { return only(neighboursGiftsLeft(p)); }},
    {"digs", digsHere, digsThere},
    {"duels", duelsHere, duelsThere},

    {"counter", [](Player p) { return counters(p, true, counterHere); },
     [](Player p) { return counters(p, true, counterThere); }},
    {"progress", [](Player p) { return counters(p, false, counterHere); },
     [](Player p) { return counters(p, false, counterThere); }, true},
};

}  // namespace

std::string compareBooks(const PlayerState& server, bool inHub) {
    std::string differences;
    for (const Subject& subject : kSubjects) {
        if (subject.onlyInHub && !inHub) continue;
        const Entries here = subject.here(server), there = subject.there(server);
        auto compare = [&](const std::string& name) {
            auto said = [&name](const Entries& entries) {
                auto found = entries.find(name);
                return found == entries.end() ? "0" : found->second;
            };
            if (said(here) != said(there))
                differences += say(subject.name, name) + ": " + said(here) + ", on the server " + said(there) + "\n";
        };
        for (const auto& [name, value] : here) compare(name);
        for (const auto& [name, value] : there)
            if (!here.contains(name)) compare(name);
    }
    return differences;
}
