// The player's counters, profiles, daily gifts, and what the town's characters think.
#include <algorithm>

#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kDailySignUp = 11'000'004, kFirstPowerMark = 11'000'005, kPartner = 70'000'025,
                   kSignCount = 70'000'028, kSignAccumulated = 70'000'031;
constexpr uint32_t kGiftsADay = 5;

// ---- Common data

template <class List>
void add(List* into, uint32_t key, uint32_t value) {
    auto* one = into->Add();
    one->set_data_key(key);
    one->set_data_value(value);
}

int tellData(Session& session, const onlineproto::cs_get_common_data& request, onlineproto::sc_get_common_data& reply) {
    reply.set_extra_data(request.extra_data());
    for (uint32_t key : request.data_keys()) add(reply.mutable_common_datas(), key, session.player.commonData[key]);
    return 0;
}

int storeData(Session& session, const onlineproto::cs_set_common_data& request,
              onlineproto::sc_set_common_data& reply) {
    for (const auto& one : request.common_datas()) session.player.commonData[one.data_key()] = one.data_value();
    *reply.mutable_common_datas() = request.common_datas();
    return 0;
}

int tellDataOfOther(Session& session, const onlineproto::cs_get_player_common_data& request,
                    onlineproto::sc_get_player_common_data& reply) {
    if (!findPerson(request.userid())) return kBadRequest;
    const bool isPartner = session.player.commonData[kPartner] == request.userid();
    reply.set_userid(request.userid());
    reply.set_extra_data(request.extra_data());
    for (uint32_t key : request.data_keys())
        add(reply.mutable_common_list()->mutable_common_datas(), key,
            key == kPartner && isPartner ? session.player.userId : 0);
    return 0;
}

// ---- Daily gifts

int signUp(Session& session, const onlineproto::cs_sign_up& request, onlineproto::sc_sign_up& reply) {
    auto& data = session.player.commonData;
    if (request.type() == onlineproto::GET_DAILY_REWARD) {
        if (data[kDailySignUp]) return kBadRequest;
        data[kDailySignUp] = 1;
        ++data[kSignCount];
    } else {
        if (data[kSignAccumulated] >= data[kSignCount]) return kBadRequest;
        ++data[kSignAccumulated];
    }
    giveAndList(session.player, {{PlayerState::kGold, 200}}, reply.mutable_item_list());
    return 0;
}

int giveStamina(Session& session, const onlineproto::cs_get_power_daily& request,
                onlineproto::sc_get_power_daily& reply) {
    constexpr uint32_t kPeriods = 3;
    if (request.d_time() < 1 || request.d_time() > kPeriods) return kBadRequest;
    uint32_t& taken = session.player.commonData[kFirstPowerMark + request.d_time() - 1];
    if (taken) return kBadRequest;
    taken = 1;
    reply.set_add_power(20);
    session.player.stamina += reply.add_power();
    return 0;
}

int rewardPayment(Session& session, const onlineproto::cs_get_pay_reward& request,
                  onlineproto::sc_get_pay_reward& reply) {
    if (!firstTime(session.player, 1210, request.reward_type(), request.extra())) return kBadRequest;
    giveAndList(session.player, {{PlayerState::kDiamonds, 10}}, reply.mutable_add_items());
    return 0;
}

// ---- Profiles

bool describe(PlayerState& player, uint32_t id, shareproto::user_simple_info_t* into) {
    auto* user = into->mutable_user_info();
    user->set_userid(id);
    user->set_default_room_id(1);
    if (id == player.userId) {
        user->set_nick(player.nick);
        user->set_sex(player.sex);
        user->set_exp(player.experience);
        user->set_title(player.title);
        user->set_birthday(player.birthday);
        user->set_greeting(player.greeting);
        into->set_cp_uid(player.commonData[kPartner]);
        return true;
    }
    const Person* person = findPerson(id);
    if (!person) return false;
    user->set_nick(person->nick);
    user->set_sex(person->sex);
    user->set_exp(person->duelScore);
    user->set_greeting(std::string("Hello, I am ") + person->nick);
    auto known = player.acquaintances.find(id);
    into->set_is_friend(known != player.acquaintances.end() && known->second.relation == onlineproto::FRIEND);
    into->set_cp_uid(player.commonData[kPartner] == id ? player.userId : 0);
    dress(person->clothes, into->mutable_cloth_list()->mutable_cloths());
    return true;
}

int tellProfiles(Session& session, const onlineproto::cs_get_user_simple_info& request,
                 onlineproto::sc_get_user_simple_info& reply) {
    reply.set_extra_data(request.extra_data());
    for (uint32_t id : request.userid()) {
        if (describe(session.player, id, reply.add_user_info())) continue;
        reply.mutable_user_info()->RemoveLast();
        auto* error = reply.add_err_info();
        error->set_erruid(id);
        error->set_errcode(kBadRequest);
    }
    return 0;
}

int findByNick(Session&, const onlineproto::cs_get_userid_by_nick& request, onlineproto::sc_get_userid_by_nick& reply) {
    auto person = std::ranges::find(people(), request.nick(), &Person::nick);
    if (person == people().end()) return kBadRequest;
    reply.set_userid(person->id);
    reply.set_extra_data(request.extra_data());
    return 0;
}

int tellTitles(Session& session, const onlineproto::cs_get_title_list&, onlineproto::sc_get_title_list& reply) {
    for (uint32_t title : session.player.titles) reply.mutable_titles()->add_titles()->set_id(title);
    return 0;
}

int greet(Session& session, const onlineproto::cs_set_greeting& request, onlineproto::sc_set_greeting& reply) {
    session.player.greeting = request.str_greeting();
    reply.set_str_greeting(request.str_greeting());
    return 0;
}

int setBirthday(Session& session, const onlineproto::cs_set_birthday& request, onlineproto::sc_set_birthday& reply) {
    session.player.birthday = request.birthday();
    reply.set_birthday(request.birthday());
    return 0;
}

int wearTitle(Session& session, const onlineproto::cs_set_title& request, onlineproto::sc_set_title& reply) {
    if (!session.player.titles.contains(request.title())) return kBadRequest;
    session.player.title = request.title();
    reply.set_title(request.title());
    return 0;
}

int rename(Session& session, const onlineproto::cs_set_nickname& request, onlineproto::sc_set_nickname& reply) {
    if (request.nickname().empty()) return kBadRequest;
    session.player.nick = request.nickname();
    reply.set_nickname(request.nickname());
    return 0;
}

int renameHousekeeper(Session& session, const onlineproto::cs_set_steward_nick& request,
                      onlineproto::sc_set_steward_nick& reply) {
    session.player.housekeeper = request.nickname();
    reply.set_nickname(request.nickname());
    return 0;
}

// ---- The town's characters

void describe(PlayerState& player, uint32_t npc, onlineproto::npc_love_info_t* into) {
    const auto& feelings = player.characters[npc];
    into->set_npc_id(npc);
    into->set_love_value(feelings.love);
    into->set_reward_flag(feelings.rewards);
    into->set_inviate_flag(feelings.invited);
}

int tellLove(Session& session, const onlineproto::cs_get_npc_love_infos&, onlineproto::sc_get_npc_love_infos& reply) {
    reply.set_inviate_times(0);
    reply.set_gift_times(session.player.giftsToday);
    for (const auto& [npc, feelings] : session.player.characters)
        describe(session.player, npc, reply.add_npc_love_infos());
    return 0;
}

int takeGifts(Session& session, const onlineproto::cs_add_npc_love_value_by_send_gift& request,
              onlineproto::sc_add_npc_love_value_by_send_gift& reply) {
    Amounts gifts;
    int32_t count = 0;
    for (const auto& item : request.items()) {
        if (item.count() < 1) return kBadRequest;
        gifts.push_back({item.item_id(), item.count()});
        count += item.count();
    }
    if (gifts.empty() || session.player.giftsToday >= kGiftsADay) return kBadRequest;
    if (!take(session.player, gifts)) return kTooExpensive;
    session.player.characters[request.npc_id()].love += static_cast<uint32_t>(count) * 10;
    describe(session.player, request.npc_id(), reply.mutable_npc_love_info());
    reply.set_times(++session.player.giftsToday);
    list(gifts, reply.mutable_del_items());
    return 0;
}

int comeHome(Session& session, const onlineproto::cs_add_npc_love_value_by_inviate_npc& request,
             onlineproto::sc_add_npc_love_value_by_inviate_npc& reply) {
    auto& feelings = session.player.characters[request.npc_id()];
    if (feelings.invited) return kBadRequest;
    feelings.invited = true;
    feelings.love += 20;
    describe(session.player, request.npc_id(), reply.mutable_npc_love_info());
    reply.set_inviate_times(1);
    giveAndList(session.player, {{300'003, 1}}, reply.mutable_add_items());
    return 0;
}

int rewardLove(Session& session, const onlineproto::cs_get_reward_npc_love& request,
               onlineproto::sc_get_reward_npc_love& reply) {
    constexpr uint32_t kNeeded = 50;
    auto& feelings = session.player.characters[request.npc_id()];
    if (feelings.love < kNeeded || feelings.rewards) return kBadRequest;
    feelings.rewards = 1;
    reply.set_npc_id(request.npc_id());
    giveAndList(session.player, {{request.item_id(), 1}}, reply.mutable_add_items());
    return 0;
}

const Answers answers{
    {1007, tellData},    {1008, storeData},     {1024, tellProfiles},    {1035, tellLove},          {1036, takeGifts},
    {1037, comeHome},    {1046, tellTitles},    {1098, tellDataOfOther}, {1113, rewardLove},        {1130, greet},
    {1131, setBirthday}, {1132, wearTitle},     {1133, rename},          {1134, renameHousekeeper}, {1142, signUp},
    {1209, giveStamina}, {1210, rewardPayment}, {1212, findByNick}};

}  // namespace
