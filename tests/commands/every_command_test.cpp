// Every reply and push, once on the screen that it concerns and once more on the hub, as if it had come too late.
#include <gmock/gmock.h>

#include <algorithm>

#include "Classes/commands/RoomPresence.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/hub/MainScene.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "Classes/net/cmd/Arena.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Couples.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Friends.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Mail.h"
#include "Classes/net/cmd/Mission.h"
#include "Classes/net/cmd/Npcs.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/net/cmd/Town.h"
#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "demo/features/avatars/Share.h"
#include "demo/play/Screens.h"
#include "demo/server/Samples.h"
#include "engine/base/Format.h"
#include "tests/fixtures/Stage.h"

namespace {

// Neighbours on the same screen share its opening, and each finds what those before have left.
struct Row {
    int cmd;
    std::string screen;
    Steps provoke = {};  // none: it has come already, with the opening or with a row before
    Steps then = {};     // what there is to see
};

struct Feature {
    std::string name;
    std::vector<Row> rows;
};

constexpr int kJuno = 20'001, kIvy = 20'003, kLark = 20'005, kClaire = 20'006;
constexpr int kGuest = AvatarShare::kGuest, kRoses = 300'002;
constexpr int kSofa = 5, kBed = 6, kOfPartner = 900'000;  // the pieces' ids in the others' rooms

int self() { return MyTools::getSelfUserId(); }
virtualHelloWorld* room() { return RoomPresence::getRoom(); }

Steps push(int cmd) {
    return [cmd](Playtester& tester) {
        tester.getServer()->act(Samples::all().at(cmd));
        tester.settle();
    };
}

Steps isInRoom(int userId, bool present) {
    return [=] { EXPECT_EQ(room() && room()->getPlayer(userId), present); };
}

Steps wearsTitle(int userId) {
    return [=] {
        const auto* avatar = room() ? room()->getPlayer(userId) : nullptr;
        ASSERT_TRUE(avatar);
        EXPECT_TRUE(avatar->getTitlePicture());
    };
}

void guestLiesDown(Playtester& tester) {
    tester.playUntil([] { return room()->getPlayer(kGuest)->isInFurniturePose(); }, "the guest in bed");
}

Steps isRearranged(int firstId) {
    return [=] {
        ASSERT_TRUE(room() && room()->getGroundItem(firstId + kBed));
        EXPECT_EQ(room()->getGroundItem(firstId + kBed)->getTiledPoint(), Point(10, 6));
        EXPECT_FALSE(room()->getGroundItem(firstId + kSofa));
    };
}

Steps goldIsShown() {
    return [](Playtester& tester) {
        const uint32_t gold = tester.getServer()->player()->money;
        tester.waitFor(std::to_string(gold));
    };
}

void skipGuide(Playtester& tester) {
    constexpr uint32_t kCheckPoint = 80'000'001, kFinished = 12;
    tester.getServer()->player()->commonData[kCheckPoint] = kFinished;
}

std::vector<Row> session() {
    return {
        {cmd::kLogin, "create-role"},
        {cmd::kSuggestNicks, "create-role"},
        {cmd::kCreateRole, "create-role", [] { server().CS_Create_Role(1, "小满", 1); }, skipGuide},
        {cmd::kFindOnlineServer, "create-role", [] { server().getOnlineInfo(); }},
        {cmd::kEnterServer, "create-role", {}, "see MainScene"},
        {cmd::kSetCommonData, "settings",
         [] {
             server().CS_Online_Set_Comment_Data({{80'000'015, 1}});
         }},
        {cmd::kRelogin, "settings", [] { server().CS_Relogin(self()); }},
        {cmd::kLeaveServer, "settings", [] { server().CS_Normal_Leave_Svr(); }},
        {cmd::kSessionEnded, "hub", push(cmd::kSessionEnded), "see commonSetting"},
    };
}

void addSilk(Playtester& tester) {
    constexpr int kSilk = 300'012;
    tester.tap("丝绸");
    server().CS_Add_Items({kSilk}, {70 - me().getItemNum(kSilk)});
}

std::vector<Row> goods() {
    return {
        {cmd::kAddItems, "backpack-items", addSilk, "see 丝绸:70"},
        {cmd::kBuyProduct, "store-clothes", [] { server().CS_Buy_Product(1001, 1, 0); }, "see commonSettleLayer"},
        {cmd::kDrawCapsule, "draws", [] { server().CS_get_gashon(1); }, "wait 5"},
        {cmd::kChangeClothes, "fitting-room", [] { server().CS_Set_Cloth_State(1, {200'584}, {}); }, "toast 保存"},
        {cmd::kMakeCloth, "workshop-make", [] { server().CS_Cloth_produce_item(203'103, 0); }, "see commonSettleLayer"},
        {cmd::kDecomposeClothes, "workshop-decompose", [] { server().CS_Cloth_decompose_item({203'105}, {2}); },
         "see commonSettleLayer"},
        {cmd::kTakeFreeItem, "workshop-advance", [] { server().CS_Get_Free_Item(1); }, "see commonSettleLayer"},
        {cmd::kBuyPrivilege, "buy-stamina", [] { server().CS_vip_buy_privilege(1); }, "toast 购买成功"},
        {cmd::kStaminaAdded, "vip", push(cmd::kStaminaAdded), "see commonSettleLayer"},
        {cmd::kGoldAdded, "vip", push(cmd::kGoldAdded), goldIsShown()},
        {cmd::kValueAdded, "vip", push(cmd::kValueAdded)},
        {cmd::kSignIn, "sign-in", [] { server().CS_Sign_Up(0); }, "see commonSettleLayer"},
        {cmd::kTakeDailyStamina, "daily-stamina", [] { server().CS_get_daily_power(1); }, "see commonSettleLayer"},
        {cmd::kGetCommonData, "daily-stamina"},
        {cmd::kTakePaymentReward, "first-top-up", [] { server().CS_get_pay_reward(1, -1); }, "see commonSettleLayer"},
    };
}

std::vector<Row> missions() {
    return {
        {cmd::kSweepMission, "missions", "tap 扫荡", "see 扫荡了 1 次"},
        {cmd::kBuyMissionTries, "missions", [] { server().CS_buy_faerie_times(1001, 1, 0); }},
        {cmd::kBeginMission, "missions", [] { server().CS_Mission_Normal_Challenge(2, 0, 3); }},
        {cmd::kGradeMission, "fitting-mission",
         [] {
             server().CS_Mission_CheckPoint_Grade(2, 3, 0, {200'005, 200'628});
         },
         "see showTimeScene"},
        {cmd::kTakeStarReward, "star-rewards", "tap row 0 领取", "see commonSettleLayer"},
        {cmd::kTakePassingReward, "star-rewards", [] { server().CS_checkpoint_get_level_reward(2, 3, 0); }},
        {cmd::kUnlockRecommended, "recommended-clothes", [] { server().CS_buy_mission_recommend(1001, 1, 0, 1); },
         "gone 花费30钻石解锁"},
        {cmd::kTakeReward, "daily-tasks", "tap row 0 btn_getGiftDaily", "see commonSettleLayer"},
        {cmd::kGetCommonDataOf, "couple-tasks", {}, "see 亲密度"},
        {cmd::kCommonDataOfPartner, "couple-tasks", push(cmd::kCommonDataOfPartner)},
        {cmd::kTakeCoupleReward, "couple-tasks", [] { server().CS_Cp_Value_Require_Prize(1); }, "toast 领取成功"},
    };
}

std::vector<Row> arena() {
    return {
        {cmd::kSkillAdded, "skills", push(cmd::kSkillAdded)},
        {cmd::kEquipSkills, "skills",
         [] {
             server().CS_Equip_Skill({3, 1}, {1, 2});
         },
         "toast 技能已保存"},
        {cmd::kLevelUpSkill, "skills", [] { server().CS_Skill_Level_Up(1); }},
        {cmd::kUpgradeSkill, "skills", [] { server().CS_Skill_Upgrade(2); }, "gone 突破"},
        {cmd::kTakeFreeItem, "skills", [] { server().CS_Get_Free_Item(2); }, "see commonSettleLayer"},
        {cmd::kGetRanking, "rankings", {}, "see 朱诺"},
        {cmd::kEnterArena, "arena-duel"},
        {cmd::kFindOpponents, "arena-duel"},
        {cmd::kDuel, "arena-duel"},
        {cmd::kGetRank, "arena-duel", {}, "see 排名上升"},
        {cmd::kGetArenaSubject, "arena-room", [] { server().CS_arena_get_cur_subject_info(); }},
        {cmd::kDuel, "arena-room", [] { server().CS_Arena_Start_Pk(kClaire, {200'005}, {}); }, "wait 2"},
    };
}

std::vector<Row> people() {
    return {
        {cmd::kGetFriends, "friends", {}, "see 朱诺"},
        {cmd::kRecommendFriends, "friends"},
        {cmd::kGetProfiles, "friends"},
        {cmd::kSendMail, "friends", "tap row 0 frdUI_powerMe", "toast 邮件发送成功"},
        {cmd::kGetStaminaTime, "friends"},
        {cmd::kFriendAsked, "friends",
         [](Playtester& tester) {
             tester.tap("frdUI_msgUnWork");
             push(cmd::kFriendAsked)(tester);
         },
         "see 可蕾"},
        {cmd::kAnswerFriend, "friends", [] { server().CS_Deal_With_Req_Add_Friend(kLark, 0, ""); },
         "gone 云雀; tap frdUI_friendBTNUnWork; see 4/100"},
        {cmd::kManageFriends, "friends", [] { server().CS_Manage_Friend_Relationship(2, {kLark}); },
         "see 3/100; gone btn_delFrd"},
        {cmd::kFindByNick, "friends", [] { server().CS_Get_Userid_By_Nick("艾薇", kShowProfile); },
         "see PlayerDisPlayLayer"},
        {cmd::kAskFriend, "friends", [] { server().CS_Req_Add_Friend(kIvy); }, "toast 好友申请发送成功"},
        {cmd::kMailCame, "mail", push(cmd::kMailCame), "see 今日来信"},
        {cmd::kMailsChanged, "mail", push(cmd::kMailsChanged), "see 致全体居民"},
        {cmd::kGetMails, "mail"},
        {cmd::kReadMail, "mail", "tap 欢迎回来", "see 好久不见"},
        {cmd::kTakeAttachments, "mail", "tap 领取", "see commonSettleLayer"},
        {cmd::kDeleteMails, "mail", [] { server().CS_del_mail({2}); }, "gone 小镇公告"},
        {cmd::kChat, "chat", [] { server().CS_World_Chat("大家好", 0); }, "see 大家好"},
        {cmd::kFriendChatted, "chat-contacts", push(cmd::kFriendChatted), "see 在吗？"},
        {cmd::kChatWithFriend, "chat-contacts", "tap row 0 私聊; tap chatInput; type 喝茶吗？", "see 你说：喝茶吗？"},
        {cmd::kGetTitles, "card-own", [] { server().CS_get_title_list(); }},
        {cmd::kSetGreeting, "card-own", [] { server().CS_Set_Greeting("晴天"); }, "see 晴天"},
        {cmd::kSetBirthday, "card-own", "tap 换星座; tap 双子座; tap 确定", "gone titleNconste; see 双子座"},
        {cmd::kWearTitle, "card-own", "tap 换称号; tap row 1 row; tap 确定", "gone titleChangeNew; see 勤劳之星"},
        {cmd::kSetNick, "card-own", [] { server().CS_set_nickname("初夏"); }, "see 初夏"},
        {cmd::kSetHousekeeperNick, "housekeeper", [] { server().CS_Set_Steward_Nick("阿福"); }, "see 阿福"},
    };
}

std::vector<Row> couples() {
    return {
        {cmd::kGetOwnCard, "couple-find"},
        {cmd::kSearchByLabels, "couple-find", {}, "see 朱诺"},
        {cmd::kSetWish, "couple-find", [] { server().CS_set_wish("去看海"); }, "see 23:59"},
        {cmd::kSetLabels, "couple-find", "tap 我的标签; tap cpUI_tagUnWork2; tap btn_addATag", "gone CPAddSign"},
        {cmd::kSearchPerson, "couple-find", [] { server().CS_search_user_encounter_info(0, kLark, ""); },
         "see 云雀; gone 朱诺"},
        {cmd::kPropose, "couple-find", [] { server().CS_Req_Jion_Cp(kLark, "云雀"); }, "toast 表白已送出"},
        {cmd::kProposalAnswered, "couple-find"},
        {cmd::kGiveToPartner, "store-couple", [] { server().CS_Give_Item_To_Cp(kRoses, 1); }, "toast 赠送成功"},
        {cmd::kSeparate, "couple", [] { server().CS_Dismiss_Cp_Relate(kLark); }, "toast 你们已经分开了"},
        {cmd::kProposed, "couple", push(cmd::kProposed), "see 阿伦向你表白了"},
        {cmd::kAnswerProposal, "couple", "tap 接受", "toast 你们成为情侣了"},
        {cmd::kSeparated, "couple", push(cmd::kSeparated)},
        {cmd::kEnterCoupleHome, "home-couple"},
        {cmd::kCoupleFurnitureSaved, "home-couple", push(cmd::kCoupleFurnitureSaved), isRearranged(kOfPartner)},
        {cmd::kDecorateCoupleHome, "home-couple", "tap iconUI_builtBTN", "see homeUI_saveBTN"},
        {cmd::kSaveCoupleFurniture, "home-couple",
         "tap homeUI_itemANotWork; tap homeUI_chairFontBlack; tap 椅子; tap homeUI_saveBTN", "gone homeUI_saveBTN"},
        {cmd::kCoupleFurnitureTakenOut, "home-couple", push(cmd::kCoupleFurnitureTakenOut), "see commonSetting"},
    };
}

std::vector<Row> homes() {
    return {
        {cmd::kEnterHome, "room"},
        {cmd::kGetRoomUsers, "room"},
        {cmd::kUserEnteredHome, "room",
         [](Playtester& tester) {
             for (int times = 0; times < 2; ++times) push(cmd::kUserEnteredHome)(tester);
         },
         isInRoom(kGuest, true)},
        {cmd::kUserWalkedAtHome, "room", push(cmd::kUserWalkedAtHome), "wait 3"},
        {cmd::kUserUsedFurniture, "room", push(cmd::kUserUsedFurniture), guestLiesDown},
        {cmd::kUserChattedAtHome, "room", push(cmd::kUserChattedAtHome), "see 这张床真舒服"},
        {cmd::kUserLeftHome, "room", push(cmd::kUserLeftHome), isInRoom(kGuest, false)},
        {cmd::kWalkAtHome, "room", [] { server().CS_Home_Walk(6, 6); }},
        {cmd::kUseFurniture, "room", [] { server().CS_Home_Interactive(furnitureItemDetail::create(), 0, 0, 1); }},
        {cmd::kChatAtHome, "room", [] { server().CS_Home_Chat("欢迎", 0); }, "see 欢迎"},
        {cmd::kExpandHome, "home-expand", "tap 扩建"},
        {cmd::kSaveFurniture, "home-furniture", "tap homeUI_chairFontBlack; tap 椅子; tap homeUI_saveBTN",
         "gone homeUI_saveBTN"},
        {cmd::kGetHomeInfo, "home-rooms"},
        {cmd::kBuyRoom, "home-rooms", "tap room2; tap 确定"},
        {cmd::kSetHomeInfo, "home-rooms", [] { server().CS_Home_Set_Info(2, "书房", 0); }, "see 书房"},
        {cmd::kSetDefaultRoom, "home-rooms", [] { server().CS_Set_Default_Room(1); }},
        {cmd::kGetMessages, "home-messages", {}, "see 小镇见！; see 艾薇"},
        {cmd::kGetHomes, "home-list", {}, "see 朱诺的小屋"},
        {cmd::kCountHomeUsers, "home-list", "tap homeUI_friendsIconNotWork"},
        {cmd::kLikeHome, "home-visited", [] { server().CS_Home_Add_Popularity(kJuno, 1); }, "see 11"},
        {cmd::kHomeLiked, "home-visited", push(cmd::kHomeLiked), "see 12"},
        {cmd::kHomeExpanded, "home-visited", push(cmd::kHomeExpanded)},
        {cmd::kFurnitureSaved, "home-visited", push(cmd::kFurnitureSaved), isRearranged(0)},
        {cmd::kTitleChangedAtHome, "home-visited", push(cmd::kTitleChangedAtHome), wearsTitle(kJuno)},
        {cmd::kHomeLocked, "home-visited", push(cmd::kHomeLocked), "see commonSetting"},
        {cmd::kLeaveHome, "home-visited", [] { server().CS_Home_leave(); }},
        {cmd::kChooseFirstRoom, "first-room", [] { server().CS_Select_Default_Room(1); }, "see uiLayer"},
    };
}

std::vector<Row> courtyard() {
    return {
        {cmd::kEnterCourtyard, "courtyard"},
        {cmd::kGetPlants, "courtyard", [] { server().CS_get_Courtyard_plant_list(); }},
        {cmd::kPlant, "courtyard", [] { server().CS_Courtyard_plant(1, 1); }, "see 100664"},
        {cmd::kAddPot, "courtyard", [] { server().CS_add_Courtyard_plant_pot(); }},
        {cmd::kHarvest, "courtyard", "tap 100664; tap 收获; tap btn_accept", "see commonSettleLayer"},
        {cmd::kMessageWritten, "courtyard", push(cmd::kMessageWritten), "see 得"},
        {cmd::kFindCourtyard, "courtyard", [] { server().CS_rand_Courtyard(); }, "see 朱诺"},
        {cmd::kWish, "courtyard", [] { server().CS_Courtyard_wish(1, 3); }},
        {cmd::kPlanted, "courtyard", push(cmd::kPlanted)},
        {cmd::kWished, "courtyard", push(cmd::kWished)},
        {cmd::kHarvested, "courtyard", push(cmd::kHarvested)},
        {cmd::kPotAdded, "courtyard", push(cmd::kPotAdded)},
        {cmd::kLeaveCourtyard, "courtyard", [] { server().CS_Courtyard_leave(); }},
        {cmd::kGetGivenFlowers, "card-other", [] { server().CS_get_give_flower(); }},
        {cmd::kGiveFlower, "card-other", [] { server().CS_give_flower(kIvy); }},
        {cmd::kFeedFlower, "flower-house", "tap 施肥; wait 0.5; tap 施肥; wait 0.5; tap 施肥; wait 0.5; tap 施肥"},
        {cmd::kPickFlower, "flower-house", [] { server().CS_Harvest_Flower(1, 0); }},
    };
}

std::vector<Row> town() {
    return {
        {cmd::kCountMapUsers, "town"},
        {cmd::kGetDigPoints, "town", [] { server().CS_Public_Scene_Get_Points(); }},
        {cmd::kEnterTown, "town-map"},
        {cmd::kWalkInTown, "town-map", [] { server().CS_Public_Scene_Walk(12, 12); }},
        {cmd::kChatInTown, "town-map", [] { server().CS_Public_Scene_Chat("大家好", 0); }, "see 大家好"},
        {cmd::kUserEnteredTown, "town-map", push(cmd::kUserEnteredTown), isInRoom(kJuno, true)},
        {cmd::kUserWalkedInTown, "town-map", push(cmd::kUserWalkedInTown)},
        {cmd::kUserChattedInTown, "town-map", push(cmd::kUserChattedInTown), "see 借过一下"},
        {cmd::kTitleChangedInTown, "town-map", push(cmd::kTitleChangedInTown), wearsTitle(kJuno)},
        {cmd::kUserInteractedInTown, "town-map", push(cmd::kUserInteractedInTown), "wait 2"},
        {cmd::kInteractInTown, "town-map", [] { server().CS_Public_Scene_Interactive(kJuno, 1, 1); }},
        {cmd::kUserDug, "town-map", push(cmd::kUserDug), "wait 3"},
        {cmd::kUserLeftTown, "town-map", push(cmd::kUserLeftTown), isInRoom(kJuno, false)},
        {cmd::kDig, "town-map", [] { server().CS_Public_Scene_Treasure_Hunt(-me().fittingRoomWorld, 1); }, "wait 5"},
        {cmd::kChangeMapCopy, "town-map", [] { server().CS_Change_Scene_Copy(2); }, "see (2线)"},
        {cmd::kLeaveTown, "town-map", [] { server().CS_Public_Scene_Leave(); }},
        {cmd::kGetMapCopies, "town-lines"},
        {cmd::kGetNpcLove, "npc-list"},
        {cmd::kGiveToNpc, "npc-gifts", [] { server().CS_add_npc_love_value_by_send_gift(11, {300'201}, {1}); }},
        {cmd::kInviteNpc, "npc-room", [] { server().CS_add_npc_love_value_by_inviate_npc(11); }},
        {cmd::kExchangeWithNpc, "npc-exchange", [] { server().CS_get_reward_npc_love(11, 203'101); }},
    };
}

std::vector<Feature> features() {
    return {{"session", session()}, {"goods", goods()},         {"missions", missions()},
            {"arena", arena()},     {"people", people()},       {"couples", couples()},
            {"homes", homes()},     {"courtyard", courtyard()}, {"town", town()}};
}

void PrintTo(const Feature& feature, std::ostream* out) { *out << feature.name; }

class EveryCommand : public Stage, public testing::WithParamInterface<Feature> {
protected:
    // The scripts see every packet first.
    void recordReplies() {
        runScript(R"(
            heard = {}
            local handOn = onMessageReceivedLua
            function onMessageReceivedLua(command, result, body, ...)
                if result == 0 then heard[command] = body end
                return handOn(command, result, body, ...)
            end)");
    }

    // Answers the body that has come.
    std::string deliver(const Row& row) {
        if (row.provoke) callScripts("heard[...] = nil", row.cmd);
        row.provoke(*this);
        playUntil([&] { return callScripts("return tostring(heard[...] ~= nil)", row.cmd).text() == "true"; }, "it");
        std::string body = callScripts("return heard[...]", row.cmd).text();
        row.then(*this);
        settle();
        return body;
    }

    void expectBelongingsOfServer() {
        auto player = server.player();
        if (!player->userId || me().sc_nowServer != MyTools::kInGame) return;
        for (uint32_t id : {PlayerState::kGold, PlayerState::kDiamonds})
            EXPECT_EQ(me().getItemNum(id), player->count(id)) << id;
        EXPECT_EQ(me().exp, static_cast<int>(player->experience));
        for (auto [id, count] : player->items) {
            const auto& furniture = me().bag.furniture;
            const auto pieces = std::ranges::count(furniture, static_cast<int>(id), &FurnitureCopy::itemId);
            EXPECT_EQ(pieces ? pieces : me().getItemNum(id), count) << id;
        }
    }

    void sendToHub(int cmd, const std::string& body) {
        const Weak<Scene> hub = director().getRunningScene();
        const std::size_t shown = hub->getChildren().size();
        server.push(cmd, 0, body);
        settle();
        if (!hub || !hub->isRunning() || hub->getChildren().size() != shown) enterGame();
    }
};

}  // namespace

TEST(EveryCommandOfTheRouter, IsInTheTable) {
    std::set<int> played;
    for (const Feature& feature : features())
        for (const Row& row : feature.rows) played.insert(row.cmd);
    constexpr int kFirstOfTheRoutersTests = 99'001;
    const auto commands = NC_Notification::getCommands();
    std::vector<int> onlyInOne;
    std::ranges::set_symmetric_difference(played, commands, std::back_inserter(onlyInOne));
    std::erase_if(onlyInOne, [](int cmd) { return cmd >= kFirstOfTheRoutersTests; });
    EXPECT_THAT(onlyInOne, testing::IsEmpty()) << "commands that have no line in this table, or no row in the router";
}

TEST_P(EveryCommand, ArrivesOnItsScreenAndOnTheHub) {
    recordReplies();
    std::vector<std::pair<int, std::string>> replies;
    std::string screen;
    for (const Row& row : GetParam().rows) {
        SCOPED_TRACE(format("command %d on %s", row.cmd, row.screen));
        if (std::exchange(screen, row.screen) != row.screen) {
            runScript("heard = {}");
            open(screen);
        }
        replies.emplace_back(row.cmd, deliver(row));
        expectBelongingsOfServer();
        checkErrors();
    }

    enterGame();
    for (const auto& [cmd, body] : replies) {
        SCOPED_TRACE(format("command %d on the hub", cmd));
        ASSERT_TRUE(MainScene::getMainScene());
        sendToHub(cmd, body);
        checkErrors();
    }
}
INSTANTIATE_TEST_SUITE_P(, EveryCommand, testing::ValuesIn(features()),
                         [](const auto& info) { return info.param.name; });
