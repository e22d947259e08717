// What others have done while there was no line: an open screen shows it as soon as the client hears of it, as if it
// were opened now.
#include <algorithm>
#include <set>

#include "Classes/net/cmd/Session.h"
#include "demo/features/friends/Share.h"
#include "demo/features/mail/Share.h"
#include "demo/features/npcs/Share.h"
#include "demo/features/profiles/Share.h"
#include "demo/play/Sight.h"
#include "demo/server/Answers.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Control.h"
#include "tests/fixtures/EveryScreen.h"

namespace {

constexpr uint32_t kJuno = 20'001, kStranger = 20'008;

class WhatOthersDo : public EveryScreen {
protected:
    // Texts, pictures, and which buttons can be tapped.
    std::multiset<std::string> look() {
        std::multiset<std::string> seen;
        for (const Node* node : sight::shown()) {
            if (const std::string text = sight::texts(node); !text.empty() && node->getChildrenCount() == 0)
                seen.insert(text);
            if (auto* sprite = dynamic_cast<const Sprite*>(node); sprite && sprite->getFrame())
                seen.insert(sprite->getFrame()->name);
            if (auto* control = dynamic_cast<const Control*>(node); control && !control->isEnabled())
                seen.insert(sight::nameOf(node) + " is off");
        }
        return seen;
    }

    static void liveOn(PlayerState& player) {
        auto& known = player.share<FriendShare>().acquaintances;
        std::erase_if(known, [](const auto& one) { return one.first != kJuno; });
        known[kStranger] = {FriendShare::kFriend, 1};
        player.commonData[PlayerState::kPartner] = player.partner() ? 0 : kStranger;
        auto& mails = player.share<MailShare>();
        mails.mails.erase(mails.mails.begin());
        mails.mails.push_back({++mails.lastMail, kStranger, "你好", "我们是朋友了", {}, serverTime()});
        for (uint32_t npc : {11, 12}) player.share<NpcShare>().love[npc] += 7;
        player.share<NpcShare>().giftsGiven += 1;
        player.share<ProfileShare>().titles = {1, 3};
        player.popularity += 7;
    }

    void breakLine() {
        const int before = server.received(cmd::kRelogin);
        server.hangUp();
        playUntil([&] { return server.received(cmd::kRelogin) > before; }, "the next line");
        settle();
        play(1);
    }
};

}  // namespace

TEST_P(WhatOthersDo, ShowsOnTheOpenScreen) {
    open(GetParam());
    liveOn(*server.player());
    breakLine();
    const auto now = look();
    savePicture(GetParam() + "-now");
    open(GetParam());
    play(1);
    const auto anew = look();
    savePicture(GetParam() + "-anew");
    std::vector<std::string> old, missing;
    std::ranges::set_difference(now, anew, std::back_inserter(old));
    std::ranges::set_difference(anew, now, std::back_inserter(missing));
    EXPECT_EQ(old, missing);
}
INSTANTIATE_TEST_SUITE_P(, WhatOthersDo,
                         testing::Values("card-own", "profile", "profile-own", "profile-settings", "friends",
                                         "chat-contacts", "mail", "npc-list", "npc-gifts", "npc-room", "npc-exchange",
                                         "home-list", "home-visited", "courtyard", "courtyard-friends", "couple-find"),
                         EveryScreen::testName);
