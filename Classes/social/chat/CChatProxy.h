#pragma once

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;
class _strPlayerInfo;

// What is being said, channel by channel.
class CChatProxy : public CProxyBase, public CSingleton<CChatProxy> {
public:
    enum ChatChannel : int {
        ChatChannel_World = 0,
        ChatChannel_Private = 1,
        ChatChannel_Home = 2,
        ChatChannel_Common = 3,
        ChatChannel_FriendLst = 4,
        ChatChannel_NearbyLst = 5,
        ChatChannel_RecentLst = 6,
        ChatChannel_Num = 7,
    };
    static constexpr int MAX_CHAT_HISTORY = 100;  // lines of a channel, or of one private talk

    struct chatInfo {
        int userId = 0;
        std::string name;
        std::string context;
        int isVoice = 0;
        bool isPlayed = false;
        bool isHorn = false;
        int level = 0;
        int vipLevel = 0;
        int historyIdx = -1;  // 0: the latest
    };
    using History = std::deque<chatInfo>;  // the latest first

    int getCurrentChanel() const { return channel_; }
    void setCurrentChanel(int channel);
    void openOrClosePanel(Node* parent, int channel);
    void close();                           // the chat's panel; no channel is current then
    int returnChannel = ChatChannel_World;  // shown again when the contact list closes

    void addHistory(const chatInfo& line, int channel);
    const History& getHistory(int channel) const;

    // Private talks, by partner.
    void addPrivateHistory(const chatInfo& line);
    const History& getPrivateHistory(int userId) const;
    const std::vector<int>& getPartners() const { return partners_; }  // the latest first
    int getChatUserId() const { return partner_; }
    void setChatUserId(int userId) { partner_ = userId; }

    bool isShiedlUser(int userId) const;
    void setHasNewWorld(bool hasNew);
    void setHasNewPrivate(bool hasNew);
    bool getHasNewPrivate() const;  // something for the player that nobody has read yet

    int showPaoPao(int userId, const std::string& text);
    void playAnimation(const chatInfo& line);
    void setPlayerInfo(const _strPlayerInfo* info);

private:
    void refreshPanel();

    int channel_ = ChatChannel_World;
    int partner_ = 0;  // 0: nobody
    std::map<int, History> histories_, privateHistories_;
    std::vector<int> partners_;
};
