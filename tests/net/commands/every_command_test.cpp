// Every reply and push, once on the screen that it concerns and once more on the hub, as if it had come too late.
#include <gmock/gmock.h>

#include <algorithm>

#include "Classes/avatar/room/virtualPlayer.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/fitting/hub/MainScene.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "Classes/net/commands/RoomPresence.h"
#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "demo/features/avatars/Share.h"
#include "demo/play/Screens.h"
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
constexpr int kInsideOnlineServer = 3;
constexpr int kSofa = 5, kBed = 6, kOfPartner = 900'000;  // the pieces' ids in the others' rooms

GameNetDelegate& net() { return *GameNetDelegate::sharedDelegate(); }
MyTools& tools() { return *MyTools::GetInstance(); }
int self() { return MyTools::getSelfUserId(); }
virtualHelloWorld* room() { return RoomPresence::getRoom(); }

Steps isInRoom(int userId, bool present) {
    return [=] { EXPECT_EQ(room() && RoomPresence::findAvatar(room(), userId), present); };
}

Steps wearsTitle(int userId) {
    return [=] {
        const auto* avatar = room() ? RoomPresence::findAvatar(room(), userId) : nullptr;
        ASSERT_TRUE(avatar);
        EXPECT_TRUE(avatar->getTitlePicture());
    };
}

void guestLiesDown(Playtester& tester) {
    tester.playUntil([] { return RoomPresence::findAvatar(room(), kGuest)->isInFurniturePose(); }, "the guest in bed");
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
        {1, "create-role"},
        {5, "create-role"},
        {2, "create-role", [] { net().CS_Create_Role(1, "小满", 1); }, skipGuide},
        {3, "create-role", [] { net().getOnlineInfo(); }},
        {1000, "create-role", {}, "see MainScene"},
        {1008, "settings",
         [] {
             net().CS_Online_Set_Comment_Data({{80'000'015, 1}});
         }},
        {1041, "settings", [] { net().CS_Relogin(self()); }},
        {1042, "settings", [] { net().CS_Normal_Leave_Svr(); }},
        {1003, "hub", "push 1003", "see commonSetting"},
    };
}

void addSilk(Playtester& tester) {
    constexpr int kSilk = 300'012;
    tester.tap("丝绸");
    net().CS_Add_Items({kSilk}, {70 - tools().getItemNum(kSilk)});
}

std::vector<Row> goods() {
    return {
        {1001, "backpack-items", addSilk, "see 丝绸:70"},
        {1005, "store-clothes", [] { net().CS_Buy_Product(1001, 1, 0); }, "see commonSettleLayer"},
        {1006, "draws", [] { net().CS_get_gashon(1); }, "wait 5"},
        {1009, "fitting-room", [] { net().CS_Set_Cloth_State(1, {200'584}, {}); }, "toast 保存"},
        {1018, "workshop-make", [] { net().CS_Cloth_produce_item(203'103, 0); }, "see commonSettleLayer"},
        {1019, "workshop-decompose", [] { net().CS_Cloth_decompose_item({203'105}, {2}); }, "see commonSettleLayer"},
        {1208, "workshop-advance", [] { net().CS_Get_Free_Item(1); }, "see commonSettleLayer"},
        {1034, "buy-stamina", [] { net().CS_vip_buy_privilege(1); }, "toast 购买成功"},
        {8000, "vip", "push 8000", "see commonSettleLayer"},
        {8001, "vip", "push 8001", goldIsShown()},
        {8005, "vip", "push 8005"},
        {1142, "sign-in", [] { net().CS_Sign_Up(0); }, "see commonSettleLayer"},
        {1209, "daily-stamina", [] { net().CS_get_daily_power(1); }, "see commonSettleLayer"},
        {1007, "daily-stamina"},
        {1210, "first-top-up", [] { net().CS_get_pay_reward(1, -1); }, "see commonSettleLayer"},
    };
}

std::vector<Row> missions() {
    return {
        {1013, "missions", "tap 扫荡", "see 扫荡了 1 次"},
        {1044, "missions", [] { net().CS_buy_faerie_times(1001, 1, 0); }},
        {1011, "missions", [] { net().CS_Mission_Normal_Challenge(2, 0, 3); }},
        {1010, "fitting-mission",
         [] {
             net().CS_Mission_CheckPoint_Grade(2, 3, 0, {200'005, 200'628});
         },
         "see showTimeScene"},
        {1012, "star-rewards", "tap row 0 领取", "see commonSettleLayer"},
        {1040, "star-rewards", [] { net().CS_checkpoint_get_level_reward(2, 3, 0); }},
        {1170, "recommended-clothes", [] { net().CS_buy_mission_recommend(1001, 1, 0, 1); }, "gone 花费30钻石解锁"},
        {1027, "daily-tasks", "tap row 0 btn_getGiftDaily", "see commonSettleLayer"},
        {1098, "couple-tasks", {}, "see 亲密度"},
        {8006, "couple-tasks", "push 8006"},
        {1213, "couple-tasks", [] { net().CS_Cp_Value_Require_Prize(1); }, "toast 领取成功"},
    };
}

std::vector<Row> arena() {
    return {
        {1050, "skills", "push 1050"},
        {1051, "skills",
         [] {
             net().CS_Equip_Skill({3, 1}, {1, 2});
         },
         "toast 技能已保存"},
        {1052, "skills", [] { net().CS_Skill_Level_Up(1); }},
        {1053, "skills", [] { net().CS_Skill_Upgrade(2); }, "gone 突破"},
        {1208, "skills", [] { net().CS_Get_Free_Item(2); }, "see commonSettleLayer"},
        {1100, "rankings", {}, "see 朱诺"},
        {1060, "arena-duel"},
        {1061, "arena-duel"},
        {1062, "arena-duel"},
        {1021, "arena-duel", {}, "see 排名上升"},
        {1063, "arena-room", [] { net().CS_arena_get_cur_subject_info(); }},
        {1062, "arena-room", [] { net().CS_Arena_Start_Pk(kClaire, {200'005}, {}); }, "wait 2"},
    };
}

std::vector<Row> people() {
    return {
        {1090, "friends", {}, "see 朱诺"},
        {1086, "friends"},
        {1024, "friends"},
        {1028, "friends", "tap row 0 frdUI_powerMe", "toast 邮件发送成功"},
        {1092, "friends"},
        {1081, "friends", "tap frdUI_msgUnWork; push 1081", "see 可蕾"},
        {1082, "friends", [] { net().CS_Deal_With_Req_Add_Friend(kLark, 0, ""); },
         "gone 云雀; tap frdUI_friendBTNUnWork; see 4/100"},
        {1089, "friends", [] { net().CS_Manage_Friend_Relationship(2, {kLark}); }, "see 3/100; gone btn_delFrd"},
        {1212, "friends", [] { net().CS_Get_Userid_By_Nick("艾薇", kShowProfile); }, "see PlayerDisPlayLayer"},
        {1080, "friends", [] { net().CS_Req_Add_Friend(kIvy); }, "toast 好友申请发送成功"},
        {8002, "mail", "push 8002", "see 今日来信"},
        {8007, "mail", "push 8007", "see 致全体居民"},
        {1029, "mail"},
        {1030, "mail", "tap 欢迎回来", "see 好久不见"},
        {1031, "mail", "tap 领取", "see commonSettleLayer"},
        {1032, "mail", [] { net().CS_del_mail({2}); }, "gone 小镇公告"},
        {1014, "chat", [] { net().CS_World_Chat("大家好", 0); }, "see 大家好"},
        {1085, "chat-contacts", "push 1085", "see 在吗？"},
        {1084, "chat-contacts", "tap row 0 私聊; tap chatInput; type 喝茶吗？", "see 你说：喝茶吗？"},
        {1046, "card-own", [] { net().CS_get_title_list(); }},
        {1130, "card-own", [] { net().CS_Set_Greeting("晴天"); }, "see 晴天"},
        {1131, "card-own", "tap 换星座; tap 双子座; tap 确定", "gone titleNconste; see 双子座"},
        {1132, "card-own", "tap 换称号; tap row 1 row; tap 确定", "gone titleChangeNew; see 勤劳之星"},
        {1133, "card-own", [] { net().CS_set_nickname("初夏"); }, "see 初夏"},
        {1134, "housekeeper", [] { net().CS_Set_Steward_Nick("阿福"); }, "see 阿福"},
    };
}

std::vector<Row> couples() {
    return {
        {1155, "couple-find"},
        {1154, "couple-find", {}, "see 朱诺"},
        {1152, "couple-find", [] { net().CS_set_wish("去看海"); }, "see 23:59"},
        {1153, "couple-find", "tap 我的标签; tap cpUI_tagUnWork2; tap btn_addATag", "gone CPAddSign"},
        {1206, "couple-find", [] { net().CS_search_user_encounter_info(0, kLark, ""); }, "see 云雀; gone 朱诺"},
        {1093, "couple-find", [] { net().CS_Req_Jion_Cp(kLark, "云雀"); }, "toast 表白已送出"},
        {1095, "couple-find"},
        {1114, "store-couple", [] { net().CS_Give_Item_To_Cp(kRoses, 1); }, "toast 赠送成功"},
        {1096, "couple", [] { net().CS_Dismiss_Cp_Relate(kLark); }, "toast 你们已经分开了"},
        {1099, "couple", "push 1099", "see 阿伦向你表白了"},
        {1094, "couple", "tap 接受", "toast 你们成为情侣了"},
        {1097, "couple", "push 1097"},
        {1156, "home-couple"},
        {10023, "home-couple", "push 10023", isRearranged(kOfPartner)},
        {10021, "home-couple", "tap iconUI_builtBTN", "see homeUI_saveBTN"},
        {10022, "home-couple", "tap homeUI_itemANotWork; tap homeUI_chairFontBlack; tap 椅子; tap homeUI_saveBTN",
         "gone homeUI_saveBTN"},
        {11019, "home-couple", "push 11019", "see commonSetting"},
    };
}

std::vector<Row> homes() {
    return {
        {1002, "room"},
        {10001, "room"},
        {10009, "room", "push 10009; push 10009", isInRoom(kGuest, true)},
        {10017, "room", "push 10017", "wait 3"},
        {10019, "room", "push 10019", guestLiesDown},
        {10020, "room", "push 10020", "see 这张床真舒服"},
        {10018, "room", "push 10018", isInRoom(kGuest, false)},
        {10007, "room", [] { net().CS_Home_Walk(6, 6); }},
        {1033, "room", [] { net().CS_Home_Interactive(furnitureItemDetail::create(), 0, 0, 1); }},
        {10015, "room", [] { net().CS_Home_Chat("欢迎", 0); }, "see 欢迎"},
        {1015, "home-expand", "tap 扩建"},
        {10005, "home-furniture", "tap homeUI_chairFontBlack; tap 椅子; tap homeUI_saveBTN", "gone homeUI_saveBTN"},
        {10011, "home-rooms"},
        {1016, "home-rooms", "tap room2; tap 确定"},
        {1049, "home-rooms", [] { net().CS_Home_Set_Info(2, "书房", 0); }, "see 书房"},
        {1017, "home-rooms", [] { net().CS_Set_Default_Room(1); }},
        {1038, "home-messages", {}, "see 小镇见！; see 艾薇"},
        {1045, "home-list", {}, "see 朱诺的小屋"},
        {10012, "home-list", "tap homeUI_friendsIconNotWork"},
        {1004, "home-visited", [] { net().CS_Home_Add_Popularity(kJuno, 1); }, "see 11"},
        {10010, "home-visited", "push 10010", "see 12"},
        {10013, "home-visited", "push 10013"},
        {10016, "home-visited", "push 10016", isRearranged(0)},
        {10025, "home-visited", "push 10025", wearsTitle(kJuno)},
        {10024, "home-visited", "push 10024", "see commonSetting"},
        {10008, "home-visited", [] { net().CS_Home_leave(); }},
        {1047, "first-room", [] { net().CS_Select_Default_Room(1); }, "see uiLayer"},
    };
}

std::vector<Row> courtyard() {
    return {
        {1200, "courtyard"},
        {1205, "courtyard", [] { net().CS_get_Courtyard_plant_list(); }},
        {1201, "courtyard", [] { net().CS_Courtyard_plant(1, 1); }, "see 100664"},
        {1204, "courtyard", [] { net().CS_add_Courtyard_plant_pot(); }},
        {1202, "courtyard", "tap 100664; tap 收获; tap btn_accept", "see commonSettleLayer"},
        {10103, "courtyard", "push 10103", "see 得"},
        {1207, "courtyard", [] { net().CS_rand_Courtyard(); }, "see 朱诺"},
        {1203, "courtyard", [] { net().CS_Courtyard_wish(1, 3); }},
        {10101, "courtyard", "push 10101"},
        {10105, "courtyard", "push 10105"},
        {10102, "courtyard", "push 10102"},
        {10104, "courtyard", "push 10104"},
        {10100, "courtyard", [] { net().CS_Courtyard_leave(); }},
        {1136, "card-other", [] { net().CS_get_give_flower(); }},
        {1135, "card-other", [] { net().CS_give_flower(kIvy); }},
        {1048, "flower-house", "tap 施肥; wait 0.5; tap 施肥; wait 0.5; tap 施肥; wait 0.5; tap 施肥"},
        {1026, "flower-house", [] { net().CS_Harvest_Flower(1, 0); }},
    };
}

std::vector<Row> town() {
    return {
        {12011, "town"},
        {12013, "town", [] { net().CS_Public_Scene_Get_Points(); }},
        {1150, "town-map"},
        {12002, "town-map", [] { net().CS_Public_Scene_Walk(12, 12); }},
        {12007, "town-map", [] { net().CS_Public_Scene_Chat("大家好", 0); }, "see 大家好"},
        {12001, "town-map", "push 12001", isInRoom(kJuno, true)},
        {12005, "town-map", "push 12005"},
        {12008, "town-map", "push 12008", "see 借过一下"},
        {12012, "town-map", "push 12012", wearsTitle(kJuno)},
        {12006, "town-map", "push 12006", "wait 2"},
        {1151, "town-map", [] { net().CS_Public_Scene_Interactive(kJuno, 1, 1); }},
        {12014, "town-map", "push 12014", "wait 3"},
        {12004, "town-map", "push 12004", isInRoom(kJuno, false)},
        {1157, "town-map", [] { net().CS_Public_Scene_Treasure_Hunt(-tools().fittingRoomWorld, 1); }, "wait 5"},
        {12010, "town-map", [] { net().CS_Change_Scene_Copy(2); }, "see (2线)"},
        {12000, "town-map", [] { net().CS_Public_Scene_Leave(); }},
        {12009, "town-lines"},
        {1035, "npc-list"},
        {1036, "npc-gifts", [] { net().CS_add_npc_love_value_by_send_gift(11, {300'201}, {1}); }},
        {1037, "npc-room", [] { net().CS_add_npc_love_value_by_inviate_npc(11); }},
        {1113, "npc-exchange", [] { net().CS_get_reward_npc_love(11, 203'101); }},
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
        if (!player->userId || me()->sc_nowServer != kInsideOnlineServer) return;
        for (uint32_t id : {PlayerState::kGold, PlayerState::kDiamonds})
            EXPECT_EQ(me()->getItemNum(id), player->count(id)) << id;
        EXPECT_EQ(me()->exp, static_cast<int>(player->experience));
        for (auto [id, count] : player->items) {
            const auto& furniture = me()->bag.furniture;
            const auto pieces = std::ranges::count(furniture, static_cast<int>(id), &FurnitureCopy::itemId);
            EXPECT_EQ(pieces ? pieces : me()->getItemNum(id), count) << id;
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
