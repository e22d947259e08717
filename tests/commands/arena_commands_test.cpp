// Duels, skill cards and rankings against the demo server, and what their replies change.
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/net/cmd/Arena.h"
#include "Classes/net/cmd/Player.h"
#include "online.pb.h"
#include "player.pb.h"
#include "share.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

class ArenaCommands : public OnlinePlayer {
protected:
    searchEmenyDat* arena = searchEmenyDat::getInstance();  // until the player logs out
};
using testing::ElementsAre;
using testing::HasSubstr;

constexpr int kCrystal = 500'001, kCotton = 300'013, kDress = 200'660;

static bool operator==(const OwnedSkill& a, const OwnedSkill& b) {
    return a.id == b.id && a.quality == b.quality && a.level == b.level && a.slot == b.slot;
}
static void PrintTo(const OwnedSkill& skill, std::ostream* out) {
    *out << skill.id << ": quality " << skill.quality << ", level " << skill.level << ", slot " << skill.slot;
}

TEST_F(ArenaCommands, LeadThroughADuel) {
    const std::vector<int> outfit{200'001, 200'002, 200'003, 200'004};
    for (int id : outfit) server.player()->give(static_cast<unsigned>(id), 1);
    for (unsigned material : {303'001, 303'003, 303'004}) server.player()->give(material, 10);
    enter();
    exchange(cmd::kEnterArena, [&] { client->CS_Arena_Enter(); });
    EXPECT_EQ(arena->getSeason_id(), 1);
    EXPECT_EQ(arena->getRank(), 5);
    EXPECT_EQ(arena->getPvp_times(), 5);
    EXPECT_EQ(arena->getPve_times_total(), 5);
    EXPECT_EQ(arena->getScore(), 250);

    exchange(cmd::kFindOpponents, [&] { client->CS_Arena_Rand_competitor(5); });
    ASSERT_TRUE(arena->getEmenyInfoByTarn(20'005));
    EXPECT_FALSE(arena->getEmenyInfoByTarn(20'006));
    exchange(cmd::kDuel, [&] { client->CS_Arena_Start_Pk(20'003, outfit, {}); });
    EXPECT_EQ(arena->getChallengeEmenyId(), 20'003);
    EXPECT_EQ(arena->getMaxScore(), 5 * 400 + 150) << "kept as the best outfit";
    EXPECT_TRUE(arena->getChallengeSuccess());
    EXPECT_EQ(arena->getScore(), 270);
    EXPECT_EQ(arena->getRecordScore(), 250);
    EXPECT_EQ(arena->getPvp_times(), 4);
    EXPECT_EQ(arena->getContinue_win(), 1);
    EXPECT_EQ(arena->getChallengeTime(), 1);
    EXPECT_EQ(me().getItemNum(kCrystal), 5);

    exchange(cmd::kEquipSkills, [&] { client->CS_Equip_Skill({2, 3}, {1, 5}); });
    for (int times = 0; times < 2; ++times) exchange(cmd::kLevelUpSkill, [&] { client->CS_Skill_Level_Up(2); });
    exchange(cmd::kUpgradeSkill, [&] { client->CS_Skill_Upgrade(3); });
    EXPECT_THAT(me().skills, ElementsAre(OwnedSkill{1, 1, 1, 0}, OwnedSkill{2, 1, 3, 1}, OwnedSkill{3, 2, 1, 5}));
    expectServerToAgree();

    exchange(cmd::kGetArenaSubject, [&] { client->CS_arena_get_cur_subject_info(); });
    exchange(cmd::kGetRank, [&] { client->CS_Cache_Get_Rank(1, 10'001); });
    EXPECT_THAT(device.log, HasSubstr("get my rank(rank=5,total=7)"));
}

TEST_F(ArenaCommands, ASearchReplacesTheOpponents) {
    connect();
    onlineproto::sc_arena_rand_competitor reply;
    for (unsigned id : {31, 32}) {
        reply.clear_competitor_info();
        auto* info = reply.add_competitor_info();
        info->set_nick("Juno");
        info->set_userid(id);
        info->set_score(90);
        info->set_title(4);
        auto fill = [](auto* cloth, unsigned uid) {
            cloth->set_id(uid);
            cloth->set_cloth_id(uid + 1);
            cloth->set_target_type(1);
        };
        fill(info->add_cloths(), 10);
        fill(info->add_subject_cloths(), 20);
        auto* skill = info->add_skill_info();
        skill->set_id(1);
        skill->set_quality(2);
        skill->set_level(3);
        skill->set_equip_pos(4);
        skill->set_unlock_time(5);
        receive(cmd::kFindOpponents, reply);
    }
    EXPECT_FALSE(arena->getEmenyInfoByTarn(31));
    const auto* juno = arena->getEmenyInfoByTarn(32);
    ASSERT_TRUE(juno);
    EXPECT_EQ(juno->nick, "Juno");
    EXPECT_EQ(juno->score, 90);
    EXPECT_EQ(juno->title, 4);
    std::vector<int> lists;
    for (const auto* list :
         {&juno->clothUid, &juno->clothId, &juno->clothState, &juno->sub_clothUid, &juno->sub_clothId,
          &juno->sub_clothState, &juno->skillid, &juno->quality, &juno->level, &juno->equipPos, &juno->unlockTime})
        lists.insert(lists.end(), list->begin(), list->end());
    EXPECT_THAT(lists, ElementsAre(10, 11, 1, 20, 21, 1, 1, 2, 3, 4, 5));
}

TEST_F(ArenaCommands, TheHigherSumWinsAndATieToo) {
    connect();
    struct Case {
        std::vector<unsigned> own, enemy;
        bool won;
    };
    for (const Case& c : {Case{{100, 200}, {250, 50}, true}, Case{{100, 200}, {250, 51}, false}, Case{{}, {}, true}}) {
        onlineproto::sc_arena_start_pk reply;
        for (std::size_t i = 0; i < c.own.size(); ++i) {
            auto* round = reply.mutable_round_list()->add_round_info();
            round->mutable_user_info()->set_final_score(c.own[i]);
            round->mutable_competitor_info()->set_final_score(c.enemy[i]);
        }
        receive(cmd::kDuel, reply);
        EXPECT_EQ(arena->getChallengeSuccess(), c.won);
    }
}

TEST_F(ArenaCommands, ServerGrantsSkillsAndReplacesKnownOnes) {
    connect();
    me().skills = {{7, 1, 4, 2}, {9, 1, 1, 0}};
    onlineproto::sc_skill_add push;
    for (unsigned id : {9, 11}) {
        auto* skill = push.add_info();
        skill->set_id(id);
        skill->set_quality(2);
        skill->set_level(3);
        skill->set_equip_pos(1);
    }
    receive(cmd::kSkillAdded, push);
    EXPECT_THAT(me().skills, ElementsAre(OwnedSkill{7, 1, 4, 2}, OwnedSkill{9, 2, 3, 1}, OwnedSkill{11, 2, 3, 1}));
    receive(cmd::kEquipSkills, 0);
    for (const OwnedSkill& skill : me().skills) EXPECT_EQ(skill.slot, 0) << "an empty reply takes all off";
}

// Copies that nobody wears go first. All this tells no screen.
TEST_F(ArenaCommands, SkillsCostThingsOfEveryKind) {
    connect();
    me().addItems({{kDress, 1}, {kDress, 1}, {kDress, 1}, {kCotton, 5}}, false, false);
    me().fixClothState(kDress, 900, kClothWorn);
    me().money = 100;
    run("heard = ''");
    onlineproto::sc_skill_level_up reply;
    reply.set_skill_id(1);
    *reply.mutable_del_items() = items({{kDress, 2}, {kCotton, 4}, {kGoldItem, 30}});
    receive(cmd::kLevelUpSkill, reply);
    EXPECT_EQ(me().getItemNum(kDress), 1);
    EXPECT_TRUE(me().bag.findCloth(900));
    EXPECT_EQ(me().getItemNum(kCotton), 1);
    EXPECT_EQ(me().money, 70);
    EXPECT_THAT(heard(), testing::Not(HasSubstr("ITEM_CHANGED")));
}

TEST_F(ArenaCommands, RankingsShowTheOutfitOrElseTheClothesWorn) {
    connect();
    onlineproto::sc_get_common_rank_list reply;
    for (bool dressed : {true, false}) {
        auto* row = reply.mutable_rank_list()->add_rank_details();
        row->mutable_user_info()->mutable_used_cloth()->add_cloths()->set_cloth_id(dressed ? 1 : 2);
        if (dressed) row->mutable_cloth_info()->add_cloths()->set_cloth_id(3);
    }
    receive(cmd::kGetRanking, reply);
    EXPECT_THAT(device.log, HasSubstr("itemid=3"));
    EXPECT_THAT(device.log, HasSubstr("itemid=2"));
    EXPECT_THAT(device.log, testing::Not(HasSubstr("itemid=1")));
}

TEST_F(ArenaCommands, TitlesComeFromTwoServers) {
    connect();
    for (int cmd : {cmd::kTitleChangedAtHome, cmd::kTitleChangedInTown}) {
        run("heard = ''");
        shareproto::sc_sync_new_title push;
        push.set_userid(77);
        push.set_title(5);
        receive(cmd, push);
        EXPECT_THAT(heard(), HasSubstr("TITLE_CHANGE_BROADCAST")) << cmd;
    }
}
