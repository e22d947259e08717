#pragma once

#include <string>
#include <vector>

#include "Classes/social/playerInfoDat.h"

// Somebody asks to become a couple.
struct REQ_CP_USERINFO {
    int state = 0;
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
};

class CPManager {
public:
    static CPManager* getInstance();
    static void destoryInstance();

    // The player visited last.
    std::vector<int> otherPlayerClothes;
    int otherPlayerSex = 0;
    Ref<_strPlayerInfo> otherPlayer;
    void setOtherPlayerCommonData(int key, int value);

    void setCpNick(const std::string& nick);
    std::vector<int> getCommonDataKeys() const;

    std::vector<CP_FRIEND_INFO>& getCpFriendInfo();
    CP_FRIEND_INFO* getCpFriendInfoById(int userId);
    void clearCpFriendInfos();

    std::vector<REQ_CP_USERINFO>& getReqUserList();
    void clearReqUserList(int mode);  // 0 all, 1 the answered ones
    void setDealReqUser(const REQ_CP_USERINFO& request);
    void setDismissUser(int userId);

    void removeCpLayer();
    void refreshCpButton(int mode);
    void showTips(int number);
    void showCpLayer(int type);
};
