// Courtyards and their flowers, the flower house, and flowers given to others.
#include "demo/features/courtyard/Share.h"
#include "demo/features/rooms/Share.h"
#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "home.pb.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kBouquet = 300'006, kSilk = 300'012;
constexpr uint32_t kGrowthSeconds = 600, kMostPots = 9, kFlowersADay = 5;
constexpr int kPotPrice = 500, kRipeningPrice = 5;

bool isRipe(const CourtyardShare::Seed& seed) { return seed.plantedAt + kGrowthSeconds <= serverTime(); }

void describe(uint32_t pot, const CourtyardShare::Seed& seed, shareproto::seed_info_t* into) {
    into->set_pot(pot);
    into->set_seed_id(seed.kind);
    into->set_reward_num(0);
    into->set_state(0);
    into->set_plant_time(seed.plantedAt);
}

void listSeeds(const PlayerState& player, shareproto::seed_list_t* into) {
    for (const auto& [pot, seed] : player.share<CourtyardShare>().seeds) describe(pot, seed, into->add_seeds());
}

int enter(Session& session, const homeproto::cs_courtyard_enter& request, homeproto::sc_courtyard_enter& reply) {
    PlayerState& player = session.player;
    auto* owner = reply.mutable_owner_info();
    owner->set_userid(request.userid());
    if (request.userid() == player.userId) {
        owner->set_nick(player.nick);
        owner->set_sex(player.sex);
        owner->set_exp(player.experience);
        owner->set_plant_pot_num(player.flowerPots);
        listSeeds(player, reply.mutable_seed_list());
    } else if (auto* person = findPerson(request.userid())) {
        owner->set_nick(person->nick);
        owner->set_sex(person->sex);
        owner->set_plant_pot_num(3);
        dress(person->clothes, reply.mutable_owner_cloths()->mutable_cloths());
        for (uint32_t pot : {1, 2})
            describe(pot, {pot, serverTime() - kGrowthSeconds / 2}, reply.mutable_seed_list()->add_seeds());
    } else {
        return kBadRequest;
    }
    player.share<CourtyardShare>().visited = request.userid();
    return 0;
}

int leave(Session& session, const homeproto::cs_courtyard_leave&, homeproto::sc_courtyard_leave& reply) {
    reply.set_userid(session.player.userId);
    session.player.share<CourtyardShare>().visited = 0;
    return 0;
}

int plant(Session& session, const homeproto::cs_courtyard_plant& request, homeproto::sc_courtyard_plant& reply) {
    PlayerState& player = session.player;
    const bool isPot = request.pot() >= 1 && request.pot() <= player.flowerPots;
    if (!isPot || !request.seed_id() || player.share<CourtyardShare>().seeds.contains(request.pot()))
        return kBadRequest;
    player.share<CourtyardShare>().seeds[request.pot()] = {request.seed_id(), serverTime()};
    reply.set_pot(request.pot());
    reply.set_seed_id(request.seed_id());
    return 0;
}

// Kind 1 only lets the flower ripen at once.
int harvest(Session& session, const homeproto::cs_courtyard_harvest& request, homeproto::sc_courtyard_harvest& reply) {
    constexpr uint32_t kRipen = 1;
    PlayerState& player = session.player;
    auto& courtyard = player.share<CourtyardShare>();
    auto found = courtyard.seeds.find(request.pot());
    if (found == courtyard.seeds.end()) return kBadRequest;
    reply.set_type(request.type());
    if (request.type() == kRipen) {
        if (player.diamonds < kRipeningPrice) return kTooExpensive;
        changeValue(session, PlayerState::kDiamonds, -kRipeningPrice);
        found->second.plantedAt = 0;
        describe(found->first, found->second, reply.mutable_seed());
        return 0;
    }
    if (!isRipe(found->second)) return kBadRequest;
    describe(found->first, found->second, reply.mutable_seed());
    courtyard.seeds.erase(found);
    giveAndList(player, {{kBouquet, 1}}, reply.mutable_item_list());
    return 0;
}

int wish(Session& session, const homeproto::cs_courtyard_wish& request, homeproto::sc_courtyard_wish& reply) {
    PlayerState& player = session.player;
    if (!findPerson(player.share<CourtyardShare>().visited)) return kBadRequest;
    if (!firstTime(player, 1203, player.share<CourtyardShare>().visited, request.pot())) return kBadRequest;
    reply.set_pot(request.pot());
    reply.set_seed_id(request.seed_id());
    giveAndList(player, {{kSilk, 1}}, reply.mutable_item_list());
    return 0;
}

int addPot(Session& session, const homeproto::cs_courtyard_add_pot&, homeproto::sc_courtyard_add_pot& reply) {
    const Amounts price{{PlayerState::kGold, kPotPrice}};
    if (session.player.flowerPots >= kMostPots) return kBadRequest;
    if (!take(session.player, price)) return kTooExpensive;
    reply.set_pot_num(++session.player.flowerPots);
    list(price, reply.mutable_del_items());
    return 0;
}

int tellSeeds(Session& session, const onlineproto::cs_get_courtyard_plant_list&,
              onlineproto::sc_get_courtyard_plant_list& reply) {
    listSeeds(session.player, reply.mutable_seed_list());
    return 0;
}

int findCourtyard(Session& session, const onlineproto::cs_rand_courtyard&, onlineproto::sc_rand_courtyard& reply) {
    reply.set_uiserid(people()[session.player.share<CourtyardShare>().found++ % people().size()].id);
    return 0;
}

int giveFlower(Session& session, const onlineproto::cs_give_flower& request, onlineproto::sc_give_flower& reply) {
    auto& given = session.player.share<CourtyardShare>().flowersGiven;
    if (!findPerson(request.userid()) || given.size() >= kFlowersADay) return kBadRequest;
    if (!given.insert(request.userid()).second) return kBadRequest;
    reply.set_userid(request.userid());
    return 0;
}

int listGivenFlowers(Session& session, const onlineproto::cs_get_give_flower&, onlineproto::sc_get_give_flower& reply) {
    reply.set_daily_limit(kFlowersADay);
    for (uint32_t userId : session.player.share<CourtyardShare>().flowersGiven) reply.add_userid(userId);
    return 0;
}

// The flower of a room grows with what it is fed, and gives something at every step.
int feedFlower(Session& session, const homeproto::cs_home_cultivate_flower& request,
               homeproto::sc_home_cultivate_flower& reply) {
    PlayerState& player = session.player;
    if (request.roomid() < 1 || request.roomid() > player.share<RoomShare>().rooms.size() || player.flowerFood == 0)
        return kBadRequest;
    --player.flowerFood;
    reply.set_used_flower_food(1);
    reply.mutable_home_flower()->set_roomid(request.roomid());
    reply.mutable_home_flower()->set_upp(++player.share<CourtyardShare>().flowerSizes[request.roomid()]);
    return 0;
}

int pickFlower(Session& session, const onlineproto::cs_harvest_flower& request, onlineproto::sc_harvest_flower& reply) {
    PlayerState& player = session.player;
    if (request.position() < 1 || request.position() > player.share<CourtyardShare>().flowerSizes[request.roomid()])
        return kBadRequest;
    if (!firstTime(player, 1026, request.roomid(), request.position())) return kBadRequest;
    reply.set_position(request.position());
    giveAndList(player, {{kBouquet, 1}}, reply.mutable_new_items());
    return 0;
}

const Answers answers{{1026, pickFlower}, {1048, feedFlower}, {1135, giveFlower},    {1136, listGivenFlowers},
                      {1200, enter},      {1201, plant},      {1202, harvest},       {1203, wish},
                      {1204, addPot},     {1205, tellSeeds},  {1207, findCourtyard}, {10100, leave}};

const Owns advanced{"advanced", [](PlayerState& player) { player.flowerFood = 20; }};

}  // namespace
