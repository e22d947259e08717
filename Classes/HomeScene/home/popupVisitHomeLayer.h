#pragma once

#include <map>
#include <set>
#include <vector>

#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

struct HomeListEntry;

// Homes to visit: the public ones, the friends' and the characters'.
class popupVisitHomeLayer : public Popup<popupVisitHomeLayer> {
public:
    static constexpr int kTag = 104;
    static constexpr Place kPlace{.tag = kTag, .z = 300, .dim = 0, .stacks = true};  // a profile opens above it

    static popupVisitHomeLayer* getPopupVisitHomeLayer() { return find(); }
    // Both ask the scripts.
    static void addPopupVisitHomeLayer();
    static void removePopupVisitHomeLayer();

    bool init() override;
    void onEnter() override;
    void refreshFriendHomeNum(const std::vector<int>& userIds, const std::vector<int>& numbers);
    void refreshFTableOneCell(int userId);  // that friend's profile has come
    void visitTargetRandomFriendRoom(int userId);

private:
    enum Tab { kPublic, kFriends, kCharacters };

    void selectType(int tab);
    void refreshFTable();
    void follow();
    std::vector<int> people() const;
    void fillRow(Ui row, const int& id, int index);
    void fillFriend(const Ui& cell, int userId);
    void fillHome(const Ui& cell, const HomeListEntry& entry);
    void randomVisit();

    int selectedTab_ = kPublic;
    List<int> homeTable_;  // of owners or characters
    Portraits portraits_;
    std::map<int, int> friendPeopleCounts_;
    std::vector<int> profilesAskedFor_;
    bool hasNewList_ = false;
    std::set<int> toldOf_;  // friends whose rows say something new
};
