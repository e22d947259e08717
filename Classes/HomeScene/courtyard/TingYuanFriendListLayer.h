#pragma once

#include <optional>
#include <vector>

#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// A friend, with the best that grows in their courtyard.
class TingYuanFriendNode : public Node {
public:
    static TingYuanFriendNode* create(int userId) { return make<TingYuanFriendNode>(userId); }
    explicit TingYuanFriendNode(int userId) : userId(userId) {}
    bool init() override;
    void update(float seconds) override;

    void setUserId(const Portraits& portraits, int id);
    void refreshShow(const Portraits& portraits);
    std::optional<StrSeedInfo> getBestSeedInfo() const;  // the first of those with the most stars
    void BtnHead();
    void BtnEnterTingYuan();

private:
    int userId;
    std::optional<StrSeedInfo> bestSeed;
    int secondsShown_ = -1;
    Ui root_;
};

// The list of the friends' courtyards.
class TingYuanFriendListLayer : public Popup<TingYuanFriendListLayer> {
public:
    static constexpr Place kPlace{.tag = 1203, .z = 201};

    static void createTingYuanFriendListLayer();
    static TingYuanFriendListLayer* getTingYuanFriendListLayer() { return find(); }
    static void destoryTingYuanFriendListLayer() { closeIfOpen(); }

    bool init() override;
    void getPlayerInfo();    // asks for the friends' profiles; their reply has the scripts show the list
    void refreshListView();  // stays where it is
    void BtnBack() { close(); }

private:
    void initCell(Ui row, const int& userId);
    void follow();

    Ui wishes_;
    Portraits portraits_;
    List<int> friendTable;
    std::vector<int> shown_;  // whose profiles were known when the rows were built
};
