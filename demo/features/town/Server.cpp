// The town: six maps, each in several copies where two others stroll and talk, and the treasures of
// "table/treasure_hunt.xml".
#include <array>

#include "Classes/core/player/Counters.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/net/cmd/Town.h"
#include "demo/features/draws/Share.h"
#include "demo/features/town/Share.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "scene.pb.h"
#include "share.pb.h"

namespace {

constexpr uint32_t kMaps = 6, kCopies = 3, kCompany = 2;
constexpr uint32_t kCluesSolved = 11'000'015;  // the big box of "table/shop.xml" asks for all six

TownShare& town(Session& session) { return session.player.share<TownShare>(); }

// ---- Treasures

uint32_t dugPointsOf(uint32_t map) { return counter::kDugOnFirstMap + map - 1; }  // a counter with a bit for each

bool isDug(const PlayerState& player, uint32_t map, uint32_t point) {
    return player.data(dugPointsOf(map)) >> (point - 1) & 1;
}

// The dug ones too: without its point a map has no clue.
template <class Points>
void listPoints(Points* into) {
    constexpr uint32_t kClues = 2;
    const XmlTable table("table/treasure_hunt.xml");
    for (XmlRow map : table.root().child(0)) {
        auto* points = into->Add();
        points->set_map_id(map.number("ID"));
        for (XmlRow row : map) {
            auto* point = points->add_point();
            point->set_point_id(row.number("ID"));
            point->set_condition(serverTime() / kDay % kClues);
        }
    }
}

int tellPoints(Session&, const sceneproto::cs_scene_get_points&, sceneproto::sc_scene_get_points& reply) {
    listPoints(reply.mutable_points());
    return 0;
}

int dig(Session& session, const sceneproto::cs_scene_treasure_hunt& request,
        sceneproto::sc_scene_treasure_hunt& reply) {
    constexpr int kWithClue = 1;
    PlayerState& player = session.player;
    const uint32_t map = request.map_id(), id = request.point_id();
    const XmlTable treasures("table/treasure_hunt.xml"), machines("table/gashapon.xml");
    const XmlRow point = findRow(findRow(treasures.root().child(0), map), id);
    if (map != town(session).map || !point || isDug(player, map, id) || player.data(counter::kDigsLeft) == 0)
        return kBadRequest;
    --player.commonData[counter::kDigsLeft];
    session.setData(dugPointsOf(map), player.data(dugPointsOf(map)) | 1u << (id - 1));
    if (point.number("Type") == kWithClue) ++player.commonData[kCluesSolved];

    const XmlRow today = findRow(findRow(treasures.root().child(1), serverDate().tm_wday), map);
    const XmlRow machine = findRow(machines.root(), (point.has("Reward") ? point : today).number("Reward"));
    giveAndList(player, {drawOne(machine), {PlayerState::kGold, 100}}, reply.mutable_items());
    reply.set_map_id(map);
    reply.set_point_id(id);
    return 0;
}

// ---- The others

const Person& companion(const TownShare& place, uint32_t index) {
    return people()[(place.map + place.copy * kCompany + index) % people().size()];
}

// The middle of every map is free of scenery.
Standing inMiddle() {
    constexpr uint32_t kFirstTile = 10, kTiles = 7;
    return {kFirstTile + roll(kTiles), kFirstTile + roll(kTiles)};
}

void talk(Session& session, const Person& person, const char* words) {
    shareproto::cs_chat line;
    line.mutable_chat()->set_send_id(person.id);
    line.mutable_chat()->set_send_nick(person.nick);
    line.mutable_chat()->set_chat(words);
    session.push(cmd::kUserChattedInTown, line);
}

void stroll(Session& session, const Person& person) {
    auto known = town(session).present.find(person.id);
    if (known == town(session).present.end()) return;
    known->second = inMiddle();
    shareproto::sc_walk walk;
    walk.set_userid(person.id);
    walk.set_x_pos(known->second.x);
    walk.set_y_pos(known->second.y);
    session.push(cmd::kUserWalkedInTown, walk);
}

// In turns one of them says something and the other walks, for as long as this visit lasts.
void liveOn(Session& session, uint32_t turn) {
    constexpr float kSeconds = 4;
    static constexpr std::array kLines{"今天的线索你看了吗？", "我刚挖到一个宝箱！", "这身衣服真好看",
                                       "一起去别处逛逛吧"};
    session.after(kSeconds, [turn, visit = town(session).visit](Session& later) {
        if (town(later).visit != visit || !town(later).lively) return;
        talk(later, companion(town(later), turn % kCompany), kLines[turn % kLines.size()]);
        stroll(later, companion(town(later), (turn + 1) % kCompany));
        liveOn(later, turn + 1);
    });
}

void describe(const Person& person, shareproto::scene_user_info_t* into) {
    into->set_userid(person.id);
    into->set_nick(person.nick);
    into->set_sex(person.sex);
    dress(person.clothes, into->mutable_used_cloth()->mutable_cloths());
}

Person asPerson(const PlayerState& player) {
    return {player.userId, player.nick.c_str(), player.sex, 0, player.outfit()};
}

// ---- Coming and going

// The others stay where they are when the player comes back.
void moveTo(Session& session, uint32_t map, uint32_t copy) {
    TownShare& place = town(session);
    ++place.visit;
    if (map == place.map && copy == place.copy) return;
    place.map = map;
    place.copy = map ? copy : 0;
    place.present.clear();
    for (uint32_t i = 0; map && i < kCompany; ++i) place.present[companion(place, i).id] = inMiddle();
}

// Map 0 is the town itself, where maps are chosen.
void enter(Session& session, uint32_t map, uint32_t copy, sceneproto::sc_enter_scene& reply) {
    moveTo(session, map, copy);
    reply.set_id(uint64_t{town(session).copy} << 32 | map);
    listPoints(reply.mutable_maps_points()->mutable_points());
    if (map == 0) return;
    town(session).present[session.player.userId] = inMiddle();
    for (const auto& [id, standing] : town(session).present) {
        const Person* other = findPerson(id);
        auto* user = reply.add_users();
        describe(other ? *other : asPerson(session.player), user);
        user->set_x_pos(standing.x);
        user->set_y_pos(standing.y);
        user->set_furniture_unique_id(standing.furniture);
        user->set_furniture_extra(standing.seat);
    }
    liveOn(session, 0);
}

int enterMap(Session& session, const sceneproto::cs_enter_scene& request, sceneproto::sc_enter_scene& reply) {
    if (request.map_id() > kMaps) return kBadRequest;
    enter(session, request.map_id(), 1, reply);
    return 0;
}

int changeCopy(Session& session, const sceneproto::cs_change_scene_copy& request, sceneproto::sc_enter_scene& reply) {
    if (!town(session).map || request.copy_id() < 1 || request.copy_id() > kCopies) return kBadRequest;
    enter(session, town(session).map, request.copy_id(), reply);
    return 0;
}

int leave(Session& session, const sceneproto::cs_leave_scene&, sceneproto::sc_leave_scene& reply) {
    reply.set_userid(session.player.userId);
    moveTo(session, 0, 0);
    return 0;
}

// Who enters a home or a courtyard has left the town.
void leaveUnasked(Session& session) {
    if (!town(session).map) return;
    sceneproto::sc_leave_scene left;
    leave(session, {}, left);
    session.push(cmd::kUserLeftTown, left);
}

int listCopies(Session& session, const sceneproto::cs_get_scene_copy_list&, sceneproto::sc_get_scene_copy_list& reply) {
    for (uint32_t id = 1; id <= kCopies; ++id) {
        auto* copy = reply.add_copys();
        copy->set_copy_id(id);
        copy->set_num(kCompany + (town(session).copy == id));
    }
    return 0;
}

int countPlayers(Session& session, const sceneproto::cs_get_scene_map_users&,
                 sceneproto::sc_get_scene_map_users& reply) {
    for (uint32_t id = 1; id <= kMaps; ++id) {
        auto* map = reply.add_users();
        map->set_map_id(id);
        map->set_user_num(kCopies * kCompany + (town(session).map == id));
    }
    return 0;
}

// ---- Being there

int walk(Session& session, const shareproto::cs_walk& request, shareproto::sc_walk& reply) {
    if (!town(session).map) return kBadRequest;
    reply.set_userid(session.player.userId);
    reply.set_x_pos(request.x_pos());
    reply.set_y_pos(request.y_pos());
    town(session).present[session.player.userId] = {request.x_pos(), request.y_pos()};
    return 0;
}

// A high five is worth some gold.
int interact(Session& session, const shareproto::cs_interactive& request, shareproto::sc_interactive& reply) {
    constexpr uint32_t kHighFiveGold = 10;
    reply.set_userid(session.player.userId);
    reply.set_op_type(request.op_type());
    reply.set_target_id(request.target_id());
    reply.set_extra(request.extra());
    if (request.op_type() == shareproto::INTERACTIVE_TYPE_PLAYER && request.extra() == 1)
        reply.set_money(kHighFiveGold);
    session.player.money += reply.money();
    if (request.op_type() == shareproto::INTERACTIVE_TYPE_FURNITURE && town(session).map) {
        Standing& own = town(session).present[session.player.userId];
        own.furniture = request.target_id();
        own.seat = request.extra();
    }
    return 0;
}

const Answers answers{{cmd::kEnterTown, enterMap},
                      {cmd::kInteractInTown, interact},
                      {cmd::kDig, dig},
                      {cmd::kLeaveTown, leave},
                      {cmd::kWalkInTown, walk},
                      {cmd::kGetMapCopies, listCopies},
                      {cmd::kChangeMapCopy, changeCopy},
                      {cmd::kCountMapUsers, countPlayers},
                      {cmd::kGetDigPoints, tellPoints}};

const Afterwards elsewhere{{cmd::kEnterServer, leaveUnasked},
                           {cmd::kEnterHome, leaveUnasked},
                           {cmd::kEnterCoupleHome, leaveUnasked},
                           {cmd::kEnterCourtyard, leaveUnasked}};

const EachDay treasures{[](PlayerState& player) {
    constexpr uint32_t kDigsADay = 5;
    player.commonData[counter::kDigsLeft] = kDigsADay;
    player.commonData[kCluesSolved] = player.commonData[counter::kClueRewards] = 0;
    for (uint32_t key = counter::kDugOnFirstMap; key <= counter::kDugElsewhere; ++key) player.commonData[key] = 0;
}};

const Owns everybody{[](PlayerState& player) {
    constexpr uint32_t kFirstScenery = 101'701, kLastScenery = 101'799;  // belongs to the town
    player.items.erase(player.items.lower_bound(kFirstScenery), player.items.upper_bound(kLastScenery));
}};

// ---- A passer-by

const Person& passerBy() { return people().front(); }

template <class Push>
Push ofPasserBy() {
    Push push;
    push.set_userid(passerBy().id);
    return push;
}

void arrives(Session& session) {
    sceneproto::sc_enter_scene_broadcast push;
    describe(passerBy(), push.mutable_user());
    town(session).present[passerBy().id] = {};
    session.push(cmd::kUserEnteredTown, push);
    stroll(session, passerBy());  // the first walk says where somebody stands
}

void offersHighFive(Session& session) {
    auto push = ofPasserBy<shareproto::sc_interactive>();
    push.set_op_type(shareproto::INTERACTIVE_TYPE_PLAYER);
    push.set_target_id(session.player.userId);
    push.set_extra(1);
    session.push(cmd::kUserInteractedInTown, push);
}

void wearsTitle(Session& session) {
    auto push = ofPasserBy<shareproto::sc_sync_new_title>();
    push.set_title(2);
    session.push(cmd::kTitleChangedInTown, push);
}

void digs(Session& session) {
    auto push = ofPasserBy<sceneproto::sc_scene_treasure_hunt_broadcast>();
    push.set_point_id(1);
    session.push(cmd::kUserDug, push);
}

void leaves(Session& session) {
    town(session).present.erase(passerBy().id);
    session.push(cmd::kUserLeftTown, ofPasserBy<sceneproto::sc_leave_scene>());
}

const Samples samples{{cmd::kUserEnteredTown, arrives},
                      {cmd::kUserLeftTown, leaves},
                      {cmd::kUserWalkedInTown, [](Session& session) { stroll(session, passerBy()); }},
                      {cmd::kUserInteractedInTown, offersHighFive},
                      {cmd::kUserChattedInTown, [](Session& session) { talk(session, passerBy(), "借过一下"); }},
                      {cmd::kTitleChangedInTown, wearsTitle},
                      {cmd::kUserDug, digs}};

}  // namespace
