#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/tables/ItemKind.h"
#include "Classes/social/profiles/playerInfoDat.h"

// A proposal to become a couple, or the answer to one.
struct REQ_CP_USERINFO {
    int state = -1;  // of an answer 0 yes, 1 no; −1 not answered
    int userId = 0;
    int sex = 0;
    std::string nick;
    std::vector<int> clothIds;
    std::string messageId;
};

// Somebody to ask.
struct CP_FRIEND_INFO {
    std::string nick;
    int userId = 0;
    int sex = 0;
    int exp = 0;
    int vip = 0;  // level, or the diamonds bought so far
    int cpUserId = 0;
    bool isReqCp = false;
    std::vector<int> clothUidVec, clothIdVec, clothStateVec;
    std::vector<int> labels;
    std::string wish;

    _strPlayerInfo* looks() const;  // a new profile with what a portrait needs
    bool operator==(const CP_FRIEND_INFO&) const = default;
};

// Couples: who asks, who answered, who could be asked. The scripts show most of it.
class CPManager : public CSingleton<CPManager> {
public:
    static constexpr int roseBundaItemId = kRoses, forgetLoveItemId = kForgetLove;
    int getRoseBundaCount() const;
    void showRosesInShop() const;

    void clear();

    // The player visited last, or the one to propose to or to part from.
    int cpTargetUid = 0;
    std::vector<int> cpTargetClothes;
    int cpTargetSex = 0;
    Ref<_strPlayerInfo> ownerInfo = make<_strPlayerInfo>();
    void setOtherPlayerCommonData(int key, int value) { otherCommonData[key] = value; }

    std::string CpNick;  // of the player last concerned
    void setCpNick(const std::string& nick) { CpNick = nick; }

    std::vector<CP_FRIEND_INFO>& getCpFriendInfo() { return candidates_; }
    CP_FRIEND_INFO* getCpFriendInfoById(int userId);  // null: nobody; the latest of several
    CP_FRIEND_INFO* getCpFriendInfoByIndex(int index);
    void clearCpFriendInfos() { candidates_.clear(); }
    void markAsked(int userId);  // by the player

    std::vector<REQ_CP_USERINFO>& getReqUserList() { return proposals_; }  // oldest first
    int dealtCount = 0;                                                    // at the front of that list
    enum Proposals { kAllProposals = 0, kAnsweredProposals = 1 };
    void clearReqUserList(int which);
    REQ_CP_USERINFO DealReqUser;  // the answer to the player's own proposal
    void setDealReqUser(const REQ_CP_USERINFO& answer);
    int DismissUser = 0;  // the partner who has left
    void setDismissUser(int userId) { DismissUser = userId; }

    // In the scripts' couple view, CPModel:creatCpLayer(type, cpTargetUid).
    int LayerType = 0;  // 1 proposes, 4 parts
    void showCpLayer(int type);
    void removeCpLayer();
    void showTips(int number);
    void refreshCpButton(int /*mode*/) {}  // the scripts draw it

private:
    std::map<int, int> otherCommonData;
    std::vector<CP_FRIEND_INFO> candidates_;
    std::vector<REQ_CP_USERINFO> proposals_;
};
