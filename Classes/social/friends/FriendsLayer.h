#pragma once

#include "engine/scene/Layer.h"

class TableView;

// One row of the friends screen.
class FriendsTableCell : public Node {
public:
    int getUserID() const;
    void setSendPowerCooldownTime(int seconds);
};

class FriendsLayer : public Layer {
public:
    static constexpr int kTag = 450;

    static bool bNeedOpen;
    static FriendsLayer* create(int touchPriority);
    void refreshNowTable();
    void manageFriends();
    void refreshRecommandIconSuccess(int slot, int userId);
    TableView* getTable() const;  // each row holds its FriendsTableCell under tag 1
};
