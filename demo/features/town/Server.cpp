// The town: a few maps, each in several copies with somebody in it, and treasures to dig for.
#include "demo/features/town/Share.h"
#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "scene.pb.h"
#include "share.pb.h"

namespace {

constexpr uint32_t kMaps = 2, kCopies = 3, kPoints = 3;
constexpr uint32_t kDigsLeft = 70'000'032, kDugPoints = 11'000'007;  // and the map's number: a bit for each point

const Person& personIn(uint32_t map, uint32_t copy) { return people()[(map * kCopies + copy) % people().size()]; }

bool isDug(const PlayerState& player, uint32_t map, uint32_t point) {
    auto dug = player.commonData.find(kDugPoints + map);
    return dug != player.commonData.end() && dug->second >> (point - 1) & 1;
}

template <class Points>
void listPoints(const PlayerState& player, Points* into) {
    for (uint32_t map = 1; map <= kMaps; ++map) {
        auto* points = into->Add();
        points->set_map_id(map);
        for (uint32_t id = 1; id <= kPoints; ++id)
            if (!isDug(player, map, id)) points->add_point()->set_point_id(id);
    }
}

void describe(const PlayerState& player, const Person* other, uint32_t tile, shareproto::scene_user_info_t* into) {
    into->set_userid(other ? other->id : player.userId);
    into->set_nick(other ? other->nick : player.nick);
    into->set_sex(other ? other->sex : player.sex);
    into->set_x_pos(tile);
    into->set_y_pos(tile);
    std::vector<uint32_t> clothes;
    for (const auto& cloth : player.clothes)
        if (cloth.worn == 1) clothes.push_back(cloth.clothId);
    dress(other ? other->clothes : clothes, into->mutable_used_cloth()->mutable_cloths());
}

// Map 0 is the town itself, where maps are chosen.
void enter(PlayerState& player, uint32_t map, uint32_t copy, sceneproto::sc_enter_scene& reply) {
    auto& town = player.share<TownShare>();
    town.map = map;
    town.copy = map ? copy : 0;
    reply.set_id(uint64_t{town.copy} << 32 | map);
    listPoints(player, reply.mutable_maps_points()->mutable_points());
    if (map == 0) return;
    describe(player, nullptr, 10, reply.add_users());
    describe(player, &personIn(map, copy), 14, reply.add_users());
}

int enterMap(Session& session, const sceneproto::cs_enter_scene& request, sceneproto::sc_enter_scene& reply) {
    if (request.map_id() > kMaps) return kBadRequest;
    enter(session.player, request.map_id(), 1, reply);
    return 0;
}

int changeCopy(Session& session, const sceneproto::cs_change_scene_copy& request, sceneproto::sc_enter_scene& reply) {
    if (!session.player.share<TownShare>().map || request.copy_id() < 1 || request.copy_id() > kCopies)
        return kBadRequest;
    enter(session.player, session.player.share<TownShare>().map, request.copy_id(), reply);
    return 0;
}

int listCopies(Session& session, const sceneproto::cs_get_scene_copy_list&, sceneproto::sc_get_scene_copy_list& reply) {
    for (uint32_t id = 1; id <= kCopies; ++id) {
        auto* copy = reply.add_copys();
        copy->set_copy_id(id);
        copy->set_num(1 + (session.player.share<TownShare>().copy == id));
    }
    return 0;
}

int countPlayers(Session& session, const sceneproto::cs_get_scene_map_users&,
                 sceneproto::sc_get_scene_map_users& reply) {
    for (uint32_t id = 1; id <= kMaps; ++id) {
        auto* map = reply.add_users();
        map->set_map_id(id);
        map->set_user_num(kCopies + (session.player.share<TownShare>().map == id));
    }
    return 0;
}

int leave(Session& session, const sceneproto::cs_leave_scene&, sceneproto::sc_leave_scene& reply) {
    reply.set_userid(session.player.userId);
    session.player.share<TownShare>().map = session.player.share<TownShare>().copy = 0;
    return 0;
}

// The other one comes closer.
int walk(Session& session, const shareproto::cs_walk& request, shareproto::sc_walk& reply) {
    const PlayerState& player = session.player;
    auto& town = player.share<TownShare>();
    if (!town.map) return kBadRequest;
    reply.set_userid(player.userId);
    reply.set_x_pos(request.x_pos());
    reply.set_y_pos(request.y_pos());
    shareproto::sc_walk other = reply;
    other.set_userid(personIn(town.map, town.copy).id);
    other.set_x_pos(request.x_pos() + 2);
    session.push(12005, other);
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
    return 0;
}

int tellPoints(Session& session, const sceneproto::cs_scene_get_points&, sceneproto::sc_scene_get_points& reply) {
    listPoints(session.player, reply.mutable_points());
    return 0;
}

int dig(Session& session, const sceneproto::cs_scene_treasure_hunt& request,
        sceneproto::sc_scene_treasure_hunt& reply) {
    constexpr uint32_t kSilk = 300'012;
    PlayerState& player = session.player;
    const uint32_t map = request.map_id(), point = request.point_id();
    if (map != player.share<TownShare>().map || point < 1 || point > kPoints || isDug(player, map, point))
        return kBadRequest;
    if (player.commonData[kDigsLeft] == 0) return kBadRequest;
    --player.commonData[kDigsLeft];
    player.commonData[kDugPoints + map] |= 1u << (point - 1);
    reply.set_map_id(map);
    reply.set_point_id(point);
    giveAndList(player, {{kSilk, 2}}, reply.mutable_items());
    return 0;
}

const Answers answers{{1150, enterMap},    {1151, interact},      {1157, dig},
                      {12000, leave},      {12002, walk},         {12009, listCopies},
                      {12010, changeCopy}, {12011, countPlayers}, {12013, tellPoints}};

const Owns everybody{[](PlayerState& player) { player.commonData[kDigsLeft] = 5; }};

}  // namespace
