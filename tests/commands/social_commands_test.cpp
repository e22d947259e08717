// Chat, friends, mail and couples against the demo server, and what replies and pushes change.
#include "Classes/commands/ReplyCopiers.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Couples.h"
#include "Classes/net/cmd/Friends.h"
#include "Classes/net/cmd/Mail.h"
#include "Classes/social/chat/CChatProxy.h"
#include "Classes/social/couples/CPManager.h"
#include "Classes/social/couples/CoupleCard.h"
#include "Classes/social/friends/FriendsLayer.h"
#include "Classes/social/mail/EmailManager.h"
#include "Classes/ui/tipS.h"
#include "online.pb.h"
#include "share.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr int kJuno = 20'001, kWren = 20'002, kIvy = 20'003;
constexpr int kHorn = 500'005, kDress = 200'660;

class SocialCommands : public OnlinePlayer {
protected:
    std::vector<int> friends() { return column(me().friends, &Friend::userId); }
    std::vector<int> blackList() { return column(me().blackList, &Friend::userId); }
    CChatProxy& chat() { return *CChatProxy::getInstancePtr(); }

    CPManager* couples = CPManager::getInstance();
};

TEST_F(SocialCommands, MakeAFriendAndAPartner) {
    server.player()->items = {{kHorn, 1}, {kRoses, 2}, {kForgetLove, 1}};
    enter();
    exchange(cmd::kChat, [&] { client->CS_Horn_Chat("Hello!", 0); });
    ASSERT_EQ(chat().getHistory(CChatProxy::ChatChannel_World).size(), 1u);
    EXPECT_TRUE(chat().getHistory(CChatProxy::ChatChannel_World)[0]->isHorn);
    exchange(cmd::kChat, [&] { client->CS_Horn_Chat("Hello?", 0); });
    EXPECT_EQ(chat().getHistory(CChatProxy::ChatChannel_World).size(), 1u) << "there was one horn";

    exchange(cmd::kAskFriend, [&] { client->CS_Req_Add_Friend(kJuno); });
    EXPECT_THAT(friends(), ElementsAre(kJuno));
    exchange(cmd::kFriendChatted, [&] { client->CS_Friend_Chat(kJuno, "Tea?", 0); });
    EXPECT_EQ(chat().getPrivateHistory(kJuno).size(), 2u) << "the question and her answer";
    EXPECT_EQ(chat().getChatUserId(), kJuno);

    EmailManager* mails = EmailManager::getInstance();
    exchange(cmd::kGetMails, [&] { client->CS_send_mail(kJuno); });  // she sends something back
    ASSERT_EQ(mails->friendMails.size(), 1u);
    const int mail = mails->friendMails[0].id;
    exchange(cmd::kReadMail, [&] { client->CS_get_a_mail(mail); });
    EXPECT_EQ(mails->getMailInfoById(mail)->content, "喝杯茶，歇一歇吧！");
    EXPECT_THAT(mails->getMailInfoById(mail)->itemIds, ElementsAre(kPowerItem));
    exchange(cmd::kTakeAttachments, [&] { client->CS_get_mail_accessory(0, mail); });
    EXPECT_THAT(mails->getMailInfoById(mail)->itemIds, IsEmpty());
    exchange(cmd::kDeleteMails, [&] { client->CS_del_mail({mail}); });
    EXPECT_FALSE(mails->getMailInfoById(mail));
    expectServerToAgree();

    exchange(cmd::kPropose, [&] { client->CS_Req_Jion_Cp(kJuno, "朱诺"); });
    EXPECT_EQ(couples->DealReqUser.userId, kJuno);
    EXPECT_EQ(couples->DealReqUser.state, onlineproto::ACCEPT_ADD_CP);
    exchange(cmd::kGiveToPartner, [&] { client->CS_Give_Item_To_Cp(kRoses, 1); });
    exchange(cmd::kTakeCoupleReward, [&] { client->CS_Cp_Value_Require_Prize(1); });
    EXPECT_FALSE(me().getItemNewFlag(kRoses));
    exchange(cmd::kSeparate, [&] { client->CS_Dismiss_Cp_Relate(kJuno); });
    EXPECT_THAT(heard(), HasSubstr("CP_DISMISS"));
    expectServerToAgree();

    coupleCard().soughtLabels = {2};
    exchange(cmd::kSearchByLabels, [&] { client->CS_player_search_user_by_label(); });
    EXPECT_THAT(column(couples->getCpFriendInfo(), &CP_FRIEND_INFO::userId), ElementsAre(kJuno, kWren));
    exchange(cmd::kSearchPerson, [&] { client->CS_search_user_encounter_info(1, 0, "艾薇"); });
    EXPECT_THAT(column(couples->getCpFriendInfo(), &CP_FRIEND_INFO::userId), ElementsAre(kIvy));
}

TEST_F(SocialCommands, LinesAreFiledByTheirKind) {
    connect();
    struct Case {
        int cmd;
        unsigned type;
        int channel;  // −1: only in the private talk
        bool isHorn;
    };
    for (const Case& c : {
             Case{1014, 1, CChatProxy::ChatChannel_World, true},
             Case{1014, 3, CChatProxy::ChatChannel_World, false},
             Case{1014, 2, -1, false},
             Case{10'020, 0, CChatProxy::ChatChannel_Home, false},
             Case{12'008, 0, CChatProxy::ChatChannel_Common, false},
         }) {
        shareproto::cs_chat push;
        push.mutable_chat()->set_type(c.type);
        push.mutable_chat()->set_send_id(kWren);
        push.mutable_chat()->set_send_lvl(7);
        push.mutable_chat()->set_chat("Hello");
        receive(c.cmd, push);
        const auto& history = c.channel < 0 ? chat().getPrivateHistory(kWren) : chat().getHistory(c.channel);
        ASSERT_FALSE(history.empty()) << c.cmd << " " << c.type;
        EXPECT_EQ(history[0]->isHorn, c.isHorn) << c.cmd << " " << c.type;
        EXPECT_EQ(history[0]->level, 7);
    }
    EXPECT_EQ(chat().getHistory(CChatProxy::ChatChannel_World).size(), 2u);
}

// Without an event. What comes is there before the line is, what goes leaves after it.
TEST_F(SocialCommands, LinesBringAndCostThings) {
    connect();
    me().addItems({{kHorn, 3}, {kDress, 1}}, false, false);
    run("heard = ''");
    shareproto::cs_chat reply;
    *reply.mutable_item_list() = items({{kDress, 2}, {kGoldItem, 50}});
    *reply.mutable_del_items() = items({{kHorn, 1}, {kDress, 1}, {kGoldItem, 20}});
    receive(cmd::kChat, reply);
    EXPECT_EQ(me().getItemNum(kDress), 2);
    EXPECT_EQ(me().getItemNum(kHorn), 2);
    EXPECT_EQ(me().money, 30);
    EXPECT_THAT(heard(), testing::Not(HasSubstr("ITEM_CHANGED")));
}

TEST_F(SocialCommands, FriendsOfTheBlackListAreNotHeard) {
    connect();
    me().addBlackListData(kWren, 0, 0);
    for (int sender : {kWren, kIvy}) {
        onlineproto::sc_notify_send_personal_message push;
        push.mutable_user_info()->set_friend_id(static_cast<uint32_t>(sender));
        push.set_msg("Hello");
        receive(cmd::kFriendChatted, push);
    }
    EXPECT_THAT(chat().getPartners(), ElementsAre(kIvy));
}

TEST_F(SocialCommands, FriendListsTellNews) {
    connect();
    me().friends = {{1, 5, 0, 1}};
    onlineproto::sc_get_friend_list reply;
    reply.set_type(onlineproto::NORMAL_GET);
    struct Case {
        unsigned id, intimacy;
        onlineproto::friend_relate_type_t relation;
    };
    for (auto [id, intimacy, relation] : {
             Case{2, 9, onlineproto::FRIEND},
             Case{3, 7, onlineproto::FRIEND},
             Case{1, 8, onlineproto::FRIEND},
             Case{0, 8, onlineproto::FRIEND},
             Case{4, 8, onlineproto::STRANGER},
             Case{5, 8, onlineproto::BLACK},
         }) {
        auto* one = reply.mutable_user_list()->add_user_info();
        one->set_friend_id(id);
        one->set_intimacy(intimacy);
        one->set_relate_type(relation);
    }
    receive(cmd::kGetFriends, reply);
    EXPECT_THAT(friends(), ElementsAre(2, 1, 3));
    EXPECT_EQ(me().getFriendsListNeedDeleteDataNumber(), 0);
    EXPECT_THAT(blackList(), ElementsAre(5));

    onlineproto::sc_manage_friend_relationship changed;
    changed.add_userid(2);
    changed.set_opt_type(onlineproto::ADD_TO_BLACK);
    receive(cmd::kManageFriends, changed);
    EXPECT_THAT(friends(), ElementsAre(1, 3));
    EXPECT_THAT(blackList(), ElementsAre(5, 2));
    changed.set_opt_type(onlineproto::DEL_FROM_BLACK);
    receive(cmd::kManageFriends, changed);
    EXPECT_THAT(blackList(), ElementsAre(5));
    changed.set_userid(0, 3);
    changed.set_opt_type(onlineproto::DEL_FRIEND);
    receive(cmd::kManageFriends, changed);
    EXPECT_THAT(friends(), ElementsAre(1));
}

TEST_F(SocialCommands, RequestsOfKnownPeopleAreIgnored) {
    enter();
    me().addFriendsData(kJuno, 0, 1);
    me().addBlackListData(kWren, 0, 1);
    onlineproto::sc_notify_req_add_friend push;
    for (int id : {kJuno, kWren, kIvy}) {
        auto* one = push.add_req_user_info();
        one->set_req_userid(static_cast<uint32_t>(id));
        one->set_msg_id("m" + std::to_string(id));
    }
    receive(cmd::kFriendAsked, push);
    EXPECT_EQ(me().friendRequests.size(), 3u);
    EXPECT_THAT(heard(), HasSubstr("FRIEND_MESSAGE_RED_POINT"));
    ASSERT_TRUE(until([&] { return me().friendRequests.size() == 1; })) << "the answers' replies take them off";
    EXPECT_EQ(server.received(cmd::kAnswerFriend), 2);
    EXPECT_EQ(server.last<onlineproto::cs_deal_with_req_add_friend>(cmd::kAnswerFriend).deal_type(),
              onlineproto::IGNORE_ADD_FRIEND);

    receive(cmd::kFriendAsked, push);
    ASSERT_TRUE(until([&] { return server.received(cmd::kAnswerFriend) == 4; }));
    ASSERT_TRUE(until([&] { return me().friendRequests.size() == 1; })) << "who asks again stands there once";

    exchange(cmd::kAnswerFriend, [&] { client->CS_Deal_With_Req_Add_Friend(kIvy, 0, "m"); });
    EXPECT_THAT(friends(), ElementsAre(kJuno, kIvy));
    EXPECT_THAT(me().friendRequests, IsEmpty());
}

TEST_F(SocialCommands, ProposalsWaitForTheirAnswer) {
    connect();
    onlineproto::sc_notify_req_join_cp push;
    for (unsigned id : {7, 8}) {
        auto* user = push.add_user_info();
        user->set_send_uid(id);
        for (unsigned wearer : {0, 1}) {
            auto* cloth = user->mutable_cloth_list()->add_cloths();
            cloth->set_cloth_id(wearer + 10);
            cloth->set_target_type(wearer);
        }
    }
    receive(cmd::kProposed, push);
    ASSERT_EQ(couples->getReqUserList().size(), 2u);
    EXPECT_EQ(couples->getReqUserList()[1].userId, 8);
    EXPECT_EQ(couples->getReqUserList()[1].state, -1);
    EXPECT_THAT(couples->getReqUserList()[1].clothIds, ElementsAre(11));

    onlineproto::sc_deal_req_join_cp reply;
    couples->dealtCount = 1;
    reply.set_deal_type(onlineproto::ACCEPT_REFUSE_CP);
    receive(cmd::kAnswerProposal, reply);
    EXPECT_EQ(couples->getReqUserList().size(), 1u);
    reply.set_deal_type(onlineproto::ACCEPT_ADD_CP);
    receive(cmd::kAnswerProposal, reply);
    EXPECT_THAT(couples->getReqUserList(), IsEmpty());
    couples->dealtCount = 0;
}

TEST_F(SocialCommands, AWishLastsADay) {
    connect();
    const auto now = static_cast<int>(device.now / 1000);
    struct Case {
        int wishedAt, pause;
    };
    for (const Case& c : {Case{now - 3600, 82'800}, Case{now - 90'000, 0}, Case{0, 0}}) {
        onlineproto::sc_get_user_encounter_info reply;
        reply.mutable_user_info()->add_label_id(4);
        reply.mutable_user_info()->mutable_wish_info()->set_set_with_tm(static_cast<uint32_t>(c.wishedAt));
        receive(cmd::kGetOwnCard, reply);
        EXPECT_NEAR(coupleCard().wishPause, c.pause, 5);
        EXPECT_THAT(coupleCard().labels, ElementsAre(4));
    }
}

TEST_F(SocialCommands, CandidatesWearAllTheirClothes) {
    connect();
    onlineproto::sc_player_search_user_by_label reply;
    auto* card = reply.mutable_list()->add_label_list();
    for (unsigned id : {11, 12}) {
        auto* cloth = card->mutable_cloth_list()->add_cloths();
        cloth->set_id(id);
        cloth->set_cloth_id(id * 10);
    }
    receive(cmd::kSearchByLabels, reply);
    ASSERT_EQ(couples->getCpFriendInfo().size(), 1u);
    const auto& candidate = couples->getCpFriendInfo()[0];
    EXPECT_THAT(candidate.clothUidVec, ElementsAre(11, 12));
    EXPECT_THAT(candidate.clothIdVec, ElementsAre(110, 120, 110, 120));
    EXPECT_THAT(candidate.clothStateVec, ElementsAre(0, 0, 1, 1));

    receive(cmd::kSearchByLabels, onlineproto::sc_player_search_user_by_label());
    EXPECT_THAT(couples->getCpFriendInfo(), IsEmpty());
    EXPECT_TRUE(sceneChild<tipS>(tipS::kTag)) << "nobody fits";
}
