#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/CProxyBase.h"

class _strPlayerInfo;

// What is being said, channel by channel.
class CChatProxy : public CProxyBase, public CSingleton<CChatProxy> {
public:
    enum ChatChannel {
        ChatChannel_World = 0,
        ChatChannel_Private = 1,
        ChatChannel_Home = 2,
        ChatChannel_Common = 3,
        ChatChannel_FriendLst = 4,
        ChatChannel_NearbyLst = 5,
        ChatChannel_RecentLst = 6,
        ChatChannel_Num = 7,
    };
    struct chatInfo {
        int userId = 0;
        std::string name;
        std::string context;
        int isVoice = 0;
        bool isPlayed = false;
        bool isHorn = false;
        int level = 0;
        int vipLevel = 0;
        int historyIdx = -1;
    };

    int getCurrentChanel() const;
    int getReturnChannel() const;  // shown again when the contact list closes
    void addHistory(const chatInfo& line, int channel);
    void addPrivateHistory(const chatInfo& line);
    int showPaoPao(int userId, const std::string& text);
    void setChatUserId(int userId);
    bool isShiedlUser(int userId) const;
    void playAnimation(const chatInfo& line);
    void setPlayerInfo(const _strPlayerInfo* info);
};
