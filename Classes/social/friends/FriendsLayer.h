#pragma once

#include <set>

#include "Classes/core/player/FriendLists.h"
#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// In a list that is updated they are known again by this.
inline bool operator==(const Friend& one, const Friend& other) { return one.userId == other.userId; }

// Friends, those who ask to become one, the black list, and eight players to get to know.
class FriendsLayer : public Popup<FriendsLayer> {
public:
    static constexpr Place kPlace{.tag = 450, .z = 200, .coversFigure = true, .stacks = true};
    static constexpr int kSlots = 8;

    inline static bool bNeedOpen = false;  // when the list of friends arrives

    explicit FriendsLayer(int touchPriority = -384) { setTouchPriority(touchPriority - 1); }
    bool init() override;
    void onEnter() override;
    void close() override;

    void refreshNowTable();
    void refreshNowTableOneCell(int userId);
    void noteProfile(int userId);  // it has arrived
    void refreshFriendMessageRedPoint();
    void manageFriends();  // begins or ends the choosing of friends to be removed
    void stopManaging();
    void showPowerSent(int userId, int sentAt);
    const Portraits& getPortraits() const { return portraits_; }

    void refreshRecommandIcon();  // asks for others
    void refreshRecommandIconSuccess(int index, int userId);
    void showRecommendedProfile(int slot, int userId);  // it has arrived, perhaps too late

private:
    enum Tab { kFriends, kRequests, kBlackList, kTabs };
    struct Slot {
        Ui node, popularity;
        int userId = 0;
    };

    void buildPages();
    void buildRecommended();
    static void clearSlot(Slot& slot);
    void tabMenuCallback(int tab);
    std::vector<Friend> people() const;  // of the tab
    void follow();
    void fillRow(Tab tab, const Ui& row, const Friend& one, int index);
    void deleteFriends();
    void BtnSureToDeleteFriends();
    void searchTargetHome();
    static void openTargetPlayerInfo(int userId);

    Portraits portraits_;
    Tab tab_ = kFriends;
    bool managing_ = false;
    Ui pages_[kTabs], count_, delete_, redPoint_;
    List<Friend> lists_[kTabs];
    std::set<int> arrived_;  // whose rows don't show their profiles yet
    Slot slots_[kSlots];
};
