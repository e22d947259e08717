// Whatever another player writes is shown or cut, on every screen.
#include "Classes/HomeScene/home/popupDooryardLayer.h"
#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/arena/showArenaPKScene.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/net/cmd/Arena.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Couples.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/social/chat/CPanelChat.h"
#include "Classes/social/couples/CPFind.h"
#include "Classes/social/mail/EmailManager.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "demo/play/Sight.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scene.h"
#include "online.pb.h"
#include "tests/fixtures/Stage.h"

namespace {

constexpr int kJuno = 20'001;

std::vector<std::string> hostileTexts() {
    std::string flood = "洪水";
    for (int i = 0; i < 10'000; ++i) flood += "啊";
    return {"",
            "##",
            "\xE5\xFF\xF0\x9F",
            "%s%n%d",
            "\"]])error('x",
            "<font color=red>😀",
            std::string(10'000, '\n'),
            std::string(10'000, '\x80'),
            std::string("a\0b", 3),
            flood};
}

class Strangers : public Stage {
protected:
    // The last text is the flood, which has to be seen.
    void tryAll(const std::string& screen, const std::function<void(const std::string&)>& show) {
        for (const std::string& text : hostileTexts()) {
            SCOPED_TRACE(screen + ": " + text.substr(0, 20));
            show(text);
            settle();
            for (const Node* node : sight::shown()) {
                if (!dynamic_cast<const Label*>(node)) continue;
                EXPECT_LE(node->getWorldBoundingBox().size.width, 640);
                EXPECT_LE(node->getWorldBoundingBox().size.height, 300);
            }
        }
        EXPECT_TRUE(find("洪")) << screen;
        savePicture("strangers-" + screen);
    }

    void tellProfile(const std::string& text, ProfileUse use) {
        onlineproto::sc_get_user_simple_info reply;
        reply.set_extra_data(use);
        auto* user = reply.add_user_info()->mutable_user_info();
        user->set_userid(kJuno);
        user->set_nick(text);
        user->set_greeting(text);
        reply.mutable_user_info(0)->set_cp_uid(kJuno);
        server.push(cmd::kGetProfiles, reply);
        settle();
    }

    void leave(const char* screen) { Ui(find(screen)).remove(); }
};

TEST_F(Strangers, InProfilesAndCards) {
    playAs("advanced");
    enterGame();
    tryAll("card", [&](const std::string& text) {
        leave("playerinfoNewother");
        tellProfile(text, kShowCard);
    });
    tryAll("profile", [&](const std::string& text) {
        leave("PlayerDisPlayLayer");
        tellProfile(text, kShowProfile);
        play(0.4f);
    });
    tryAll("their-couple", [&](const std::string& text) {
        if (find("是一对")) tap("close");
        tellProfile(text, kOnlyRemember);
        tap("情侣档案");
    });
}

TEST_F(Strangers, AmongFriendsAndContacts) {
    open("friends");
    tryAll("friends", [&](const std::string& text) { tellProfile(text, kOnlyRemember); });
    tap(row(0), "frdUI_chatBTN");
    settle();
    auto write = [&](const std::string& text) {
        tellProfile(text, kForContactList);
        onlineproto::sc_notify_send_personal_message push;
        push.mutable_user_info()->set_friend_id(kJuno);
        push.set_msg(text);
        server.push(cmd::kFriendChatted, push);
    };
    tryAll("talk", write);
    tap("联系人");
    tryAll("contacts", write);
}

TEST_F(Strangers, InMails) {
    open("mail-reading");
    auto* mailbox = EmailManager::getInstance();
    const int read = std::ranges::find(mailbox->systemMails, true, &MAIL_INFO::complete)->id;
    auto write = [&](const std::string& text) {
        MAIL_INFO mail = *mailbox->getMailInfoById(read);
        mail.title = mail.senderNick = mail.content = text;
        mailbox->addNewMail(mail, true);
        mailbox->refreshMailRead();
    };
    tryAll("mail", write);
    tapOutside();
    tryAll("mailbox", write);
}

TEST_F(Strangers, AmongSuitors) {
    open("couple-find");
    tryAll("candidates", [&](const std::string& text) {
        leave("commonSetting");
        CP_FRIEND_INFO* candidate = CPManager::getInstance()->getCpFriendInfoByIndex(0);
        candidate->nick = candidate->wish = text;
        CPFind::find()->refreshLayer();
        tap(row(0), "表白");
    });
    leave("CPFind");
    open("couple-friends");
    tryAll("couple-friends", [&](const std::string& text) { tellProfile(text, kForPartnerList); });
    tryAll("proposal", [&](const std::string& text) {
        onlineproto::sc_notify_req_join_cp push;
        push.add_user_info()->set_send_uid(kJuno);
        push.mutable_user_info(0)->set_nick(text);
        server.push(cmd::kProposed, push);
    });
}

TEST_F(Strangers, OnMessageBoards) {
    auto write = [&](const std::string& text) {
        tellProfile(text, kOnlyRemember);
        onlineproto::sc_get_messages reply;
        auto* message = reply.add_messages();
        message->set_userid(kJuno);
        message->set_message(text);
        server.push(cmd::kGetMessages, reply);
    };
    open("courtyard");
    tap("homeUI_arrowUp");
    play(0.3f);
    tryAll("wishes", write);
    EXPECT_LT(sight::shown().size(), 1000u);
    tap("homeUI_arrowUp");
    play(0.3f);
    tap("iconUI_neighborNear");
    tryAll("gardeners", [&](const std::string& text) { tellProfile(text, kForCourtyards); });
    tap("close");
    tap("homeUI_zhijiemian");
    waitFor("MainScene");
    open("home-messages");
    tryAll("home-board", write);
}

TEST_F(Strangers, InTheirHomes) {
    open("home-list");
    tryAll("visit-list", [&](const std::string& text) {
        onlineproto::sc_get_home_list reply;
        auto* home = reply.add_home_list();
        home->mutable_user()->set_userid(kJuno);
        home->mutable_user()->set_nick(text);
        home->add_home()->set_name(text);
        server.push(cmd::kGetHomes, reply);
    });
    leave("popupVisitHomeLayer");
    open("home-visited");
    tryAll("visited", [&](const std::string& text) {
        me().sc_nowRoomName = text;
        sceneChild<uiLayer>(uiLayer::kTag)->refreshRoomName();
        for (Node* node : sight::shown())
            if (auto* avatar = dynamic_cast<virtualPlayer*>(node)) avatar->setPlayerName(text);
    });
    tryAll("their-rooms", [&](const std::string& text) {
        leave("popupDooryardLayer");
        me().sc_nowRoomUserName = text;
        tap("房间");
        settle();
        dynamic_cast<popupDooryardLayer&>(*find("popupDooryardLayer")).resetRoomName(1, text);
    });
}

TEST_F(Strangers, AmongRivals) {
    open("rankings");
    tryAll("ranking", [&](const std::string& text) {
        onlineproto::sc_get_common_rank_list reply;
        reply.mutable_rank_list()->add_rank_details()->mutable_user_info()->set_nick(text);
        server.push(cmd::kGetRanking, reply);
    });
    tryAll("duel", [&](const std::string& text) {
        const std::vector<roundOne> rounds(5);
        director().replaceScene(showArenaPKScene::scene(0, 0, 0, {}, text, 0, {}, rounds, rounds));
        play(1.2f);
    });
}

}  // namespace
