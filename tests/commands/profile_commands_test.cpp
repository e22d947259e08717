// Common data, profiles, daily gifts and the town's characters against the demo server, and what their replies change.
#include "Classes/core/analytics/Analytics.h"
#include "Classes/core/player/Counters.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/mission/daily/DailyMissionManager.h"
#include "Classes/net/cmd/Couples.h"
#include "Classes/net/cmd/Npcs.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/social/couples/CPManager.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "demo/features/profiles/Share.h"
#include "online.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

class ProfileCommands : public OnlinePlayer {
protected:
    // By then the server has all that was sent before.
    void settle() {
        exchange(cmd::kGetTitles, [&] { client->CS_get_title_list(); });
    }
};
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

constexpr int kJuno = 20'001, kSilk = 300'012, kCotton = 300'013;
constexpr int kPartner = counter::kPartner;

static auto entry(int key, int value) {
    shareproto::common_data_info_t one;
    one.set_data_key(static_cast<uint32_t>(key));
    one.set_data_value(static_cast<uint32_t>(value));
    return one;
}

static onlineproto::sc_get_common_data commonData(unsigned kind, std::initializer_list<std::pair<int, int>> values) {
    onlineproto::sc_get_common_data reply;
    reply.set_extra_data(kind);
    for (auto [key, value] : values) {
        auto* one = reply.add_common_datas();
        one->set_data_key(static_cast<uint32_t>(key));
        one->set_data_value(static_cast<uint32_t>(value));
    }
    return reply;
}

TEST_F(ProfileCommands, LeadThroughADay) {
    {
        auto player = server.player();
        player->items = {{kSilk, 5}, {kCotton, 3}};
        player->share<ProfileShare>().titles = {3};
        player->commonData[70'000'201] = 1;  // the gift for a first top-up waits
    }
    enter();
    exchange(cmd::kSignIn, [&] { client->CS_Sign_Up(0); });
    settle();
    EXPECT_EQ(me().daily_sign_up, 1);
    EXPECT_EQ(me().sign_count, 1);
    exchange(cmd::kTakeDailyStamina, [&] { client->CS_get_daily_power(2); });
    settle();
    EXPECT_EQ(me().powerSign2, 1);
    EXPECT_EQ(me().powerSign3, 0);
    exchange(cmd::kTakePaymentReward, [&] { client->CS_get_pay_reward(1, -1); });
    EXPECT_EQ(rewards.size(), 4u);
    exchange(cmd::kSetCommonData, [&] { client->CS_Online_Set_Comment_Data({{80'000'009, 4}}); });
    EXPECT_EQ(commonDataManager::getInstance()->getCommonDataValue(80'000'009), 4);
    EXPECT_EQ(server.player()->commonData.at(80'000'009), 4u);

    constexpr int kPostman = 12, kChocolates = 300'005, kShirt = 200'669;
    server.player()->give(kChocolates, 3);
    me().addItems({{kChocolates, 3}}, false, false);
    exchange(cmd::kGiveToNpc, [&] { client->CS_add_npc_love_value_by_send_gift(kPostman, {kChocolates}, {3}); });
    exchange(cmd::kInviteNpc,
             [&] { client->CS_add_npc_love_value_by_inviate_npc(kPostman); });  // a level, and its tokens
    exchange(cmd::kExchangeWithNpc, [&] { client->CS_get_reward_npc_love(kPostman, kShirt); });
    EXPECT_EQ(me().getItemNum(kShirt), 1);
    EXPECT_THAT(heard(), HasSubstr("NPC_REWARD_FLAG_CHANGE"));
    exchange(cmd::kGetNpcLove, [&] { client->CS_get_npc_love_infos(); });
    expectServerToAgree();

    exchange(cmd::kGetProfiles, [&] { client->CS_Get_Players_Info({10'001, kJuno, 5}, kOnlyRemember); });
    auto* players = playerInfoDat::getInstance();
    ASSERT_TRUE(players->hasPlayerInfoByUserId(kJuno));
    EXPECT_EQ(players->getPlayerInfoByUserId(kJuno)->nick, "朱诺");
    EXPECT_FALSE(players->hasPlayerInfoByUserId(5));
    exchange(cmd::kGetProfiles, [&] { client->CS_Get_Userid_By_Nick("阿伦", kOnlyRemember); });
    EXPECT_TRUE(players->hasPlayerInfoByUserId(20'002));

    exchange(cmd::kGetTitles, [&] { client->CS_get_title_list(); });
    exchange(cmd::kSetGreeting, [&] { client->CS_Set_Greeting("Good day"); });
    exchange(cmd::kSetBirthday, [&] { client->CS_set_Birthday(7); });
    exchange(cmd::kWearTitle, [&] { client->CS_set_title(3); });
    exchange(cmd::kSetNick, [&] { client->CS_set_nickname("Mirabel"); });
    exchange(cmd::kSetHousekeeperNick, [&] { client->CS_Set_Steward_Nick("Basil"); });
    const auto* self = players->getPlayerInfoByUserId(10'001);
    EXPECT_EQ(self->greeting, "Good day");
    EXPECT_EQ(self->birthday, 7) << "also without the card: the settings form reads it";
    EXPECT_EQ(self->title, 3);
    EXPECT_EQ(MyTools::getCCStringForKey("userNick"), "Mirabel");
    EXPECT_EQ(MyTools::getCCStringForKey("userHouseKeeperNick"), "Basil");
    EXPECT_EQ(server.player()->housekeeper, "Basil");
}

TEST_F(ProfileCommands, CommonDataReachesThePlayer) {
    connect();
    receive(cmd::kGetCommonData, commonData(12, {{80'005'001, 4}, {80'005'002, 6}, {80'005'003, 2}, {70'000'031, 3}}));
    EXPECT_EQ(me().newRoomWorld, 4);
    EXPECT_EQ(me().newRecordWorld, 4);
    EXPECT_EQ(me().newRoomMission, 6);
    EXPECT_EQ(me().newRecordMission, 6);
    EXPECT_EQ(me().newSikpID, 2);
    EXPECT_EQ(me().sign_accumulate_cnt, 3);

    int& digs = PublicMapManager::getInstance()->todayDigNumber;
    receive(cmd::kGetCommonData, commonData(14, {{70'000'032, 4}}));
    EXPECT_EQ(digs, 0);
    receive(cmd::kGetCommonData, commonData(18, {}));
    EXPECT_EQ(std::exchange(digs, 0), 4);
    EXPECT_THAT(heard(), HasSubstr("REFRESH_MENU_LOCK_FLAG"));
}

TEST_F(ProfileCommands, AccountIsVerifiedOnce) {
    constexpr int kFlags = 70'000'016, kGuide = 80'000'001;
    enter();
    auto verifications = [&](std::initializer_list<onlineproto::sc_get_common_data> replies) {
        int before = server.received(cmd::kVerifyAccount);
        for (const auto& reply : replies) receive(cmd::kGetCommonData, reply);
        settle();
        return server.received(cmd::kVerifyAccount) - before;
    };
    const auto missions = commonData(1, {{71'001'204, 1}}), guide = commonData(9, {{kFlags, 2}});
    EXPECT_EQ(verifications({guide}), 0) << "missions come first";
    EXPECT_EQ(verifications({missions, missions, guide}), 1);
    EXPECT_EQ(verifications({missions, guide}), 0);

    client->specialVerifyStep = 0;
    EXPECT_EQ(verifications({missions, commonData(9, {{kFlags, 3}})}), 0) << "has been";
    client->specialVerifyStep = 0;
    exchange(cmd::kSetCommonData, [&] { client->CS_Online_Set_Comment_Data({{kGuide, 1}}); });
    EXPECT_EQ(verifications({missions, guide}), 0);
}

TEST_F(ProfileCommands, PartnersOfOthersDecideWhatFollows) {
    enter();
    struct Case {
        unsigned extra;
        int partner, next;
    };
    for (const Case& c : {Case{0, 0, 1206}, Case{0, 20'002, 0}, Case{1, 20'002, 1024}}) {
        int profiles = server.received(cmd::kGetProfiles), searches = server.received(cmd::kSearchPerson);
        onlineproto::sc_get_player_common_data reply;
        reply.set_userid(kJuno);
        reply.set_extra_data(c.extra);
        *reply.mutable_common_list()->add_common_datas() = entry(kPartner, c.partner);
        receive(cmd::kGetCommonDataOf, reply);
        settle();
        EXPECT_EQ(server.received(cmd::kGetProfiles) - profiles, c.next == 1024) << c.partner;
        EXPECT_EQ(server.received(cmd::kSearchPerson) - searches, c.next == 1206) << c.partner;
    }
    EXPECT_EQ(server.last<onlineproto::cs_search_user_encounter_info>(cmd::kSearchPerson).userid(),
              static_cast<unsigned>(kJuno));
}

// Asked for, values replace what is known; told by the way, they only add to it.
TEST_F(ProfileCommands, PartnersTasksAreKept) {
    connect();
    auto& tasks = DailyMissionManager::getInstance()->getCurCpDailyMissions();
    tasks.clear();
    commonDataManager::getInstance()->setCommonData(kPartner, kJuno);
    auto tell = [&](int userId, int key, int value) {
        onlineproto::sc_sync_player_common_data push;
        push.set_userid(static_cast<uint32_t>(userId));
        *push.mutable_data_list()->add_common_datas() = entry(key, value);
        receive(cmd::kCommonDataOfPartner, push);
    };
    tell(kJuno, 1, 5);
    tell(kJuno, 1, 6);
    tell(20'002, 2, 7);
    EXPECT_THAT(tasks, ElementsAre(Pair(1, 6)));
    onlineproto::sc_get_player_common_data reply;
    *reply.mutable_common_list()->add_common_datas() = entry(1, 8);
    receive(cmd::kGetCommonDataOf, reply);
    EXPECT_THAT(tasks, ElementsAre(Pair(1, 8)));
    tasks.clear();
}

TEST_F(ProfileCommands, ProfilesFillTheListOfPartners) {
    connect();
    auto* couples = CPManager::getInstance();
    couples->getCpFriendInfo() = {{.userId = 7, .labels = {4}}};
    onlineproto::sc_get_user_simple_info reply;
    reply.set_extra_data(kForPartnerList);
    for (unsigned id : {7, 8}) {
        auto* user = reply.add_user_info();
        user->mutable_user_info()->set_userid(id);
        user->mutable_user_info()->set_nick("Somebody");
        *user->mutable_item_list() = items({{200'660, 1}, {kSilk, 4}, {kGoldItem, 5}});
        user->mutable_cloth_list()->add_cloths()->set_cloth_id(200'660);
    }
    receive(cmd::kGetProfiles, reply);
    ASSERT_EQ(couples->getCpFriendInfo().size(), 2u);
    EXPECT_EQ(couples->getCpFriendInfo()[0].nick, "Somebody");
    EXPECT_THAT(couples->getCpFriendInfo()[0].labels, ElementsAre(4));
    EXPECT_THAT(couples->getCpFriendInfo()[1].clothIdVec, ElementsAre(200'660));
    EXPECT_THAT(playerInfoDat::getInstance()->getPlayerInfoByUserId(8)->item_id_vec, ElementsAre(kSilk));
    EXPECT_THAT(heard(), HasSubstr("REFRESH_CP_FRIEND_LAYER"));
    couples->clearCpFriendInfos();
}

TEST_F(ProfileCommands, LongListsOfProfilesAreAskedInParts) {
    enter();
    for (std::size_t count : {0, 15, 31}) {
        std::size_t before = server.requests().size();
        client->Clip_Get_Players_Info(std::vector<int>(count, kJuno), kOnlyRemember);
        settle();
        EXPECT_EQ(server.requests().size() - before - 1, (count + 14) / 15) << count;
    }
}

TEST_F(ProfileCommands, GiftsAreReportedWithTheFirstCount) {
    connect();
    struct Recorder : Analytics {
        void onEvent(const std::string&, const std::map<std::string, std::string>& values) override {
            for (const auto& [key, value] : values) said.push_back(value);
        }
        std::vector<std::string> said;
    } recorder;
    setAnalytics(&recorder);
    onlineproto::sc_add_npc_love_value_by_send_gift reply;
    *reply.mutable_del_items() = items({{kSilk, 4}, {kCotton, 2}});
    receive(cmd::kGiveToNpc, reply);
    setAnalytics(nullptr);
    EXPECT_THAT(recorder.said, ElementsAre("-4 gifts", "-4 gifts", "-4 gifts", "-4 gifts"));
}
