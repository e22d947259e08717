#pragma once

#include <string>

#include "Classes/ui/Ui.h"
#include "engine/draw/NineSlice.h"

class FriendsLayer;
class _strPlayerInfo;

// One row of the friends screen: a friend, somebody who asks to become one, or somebody on the black list.
class FriendsTableCell : public NineSlice {
public:
    enum Type : int { kNormal = 0, kRequest = 1, kManaged = 2 };
    static constexpr Size kSize{573, 142};

    static FriendsTableCell* create(const std::string& picture);  // null when it can't be loaded

    // Builds the row. Without the player's profile it asks for that, and shows what it can.
    void setBaseData(FriendsLayer* screen, int type, int userId, int intimacy, int relateType, int onlineState);
    void setSendPowerCooldownTime(int sentAt);  // the server's time of the last gift of stamina

    virtual int getType() const { return type_; }
    virtual int getUserID() const { return userId_; }
    virtual int getIntimacy() const { return intimacy_; }
    virtual int getRelateType() const { return relateType_; }
    virtual int getOnlineState() const { return onlineState_; }

private:
    Ui ui() { return {this, "friend"}; }
    Ui addValue(const char* sign, const char* word);
    const _strPlayerInfo* profileOrAsk() const;
    void initFriendTableCell();
    void initMessageTableCell();
    void initBlackTableCell();
    void showPerson(const _strPlayerInfo& profile);
    void setName(const std::string& name);
    void setIcon(const _strPlayerInfo& profile);
    void setVipAndLevel(int vip, int level);
    void setPopulation(int popularity) { popularity_.number(popularity); }
    void createBtn();
    void update1S(float seconds);

    void sendPowerToPlayer();
    void chatWithPlayer();
    void enterHome();
    void acceptAddFriend();
    void refuseAddFriend();
    void answerRequest(int answer);
    void removeBlackList();
    static void BtnSureToRemoveBlackList(int userId);
    void selectFriend();
    void showMark();

    Weak<FriendsLayer> screen_;
    int type_ = kNormal, userId_ = 0, intimacy_ = 0, relateType_ = 0, onlineState_ = 0;
    long powerSentAt_ = 0;
    Ui name_, popularity_, power_, countdown_, mark_;
};
