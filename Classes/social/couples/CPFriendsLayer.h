#pragma once

#include "Classes/core/player/FriendLists.h"
#include "Classes/social/couples/CPManager.h"
#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Friends to become a couple with.
class CPFriendsLayer : public Popup<CPFriendsLayer> {
public:
    static constexpr int kTag = 486;
    static constexpr Place kPlace{.tag = kTag, .z = 200, .priority = -424};

    bool init() override;
    void refreshLayer();

private:
    void follow();
    void fillRow(Ui row, const CP_FRIEND_INFO& person);
    static void onCpButtion(const CP_FRIEND_INFO& person);

    Portraits portraits_;
    List<CP_FRIEND_INFO> list_;
    std::vector<Friend> friends_;  // all, when the list came
};
