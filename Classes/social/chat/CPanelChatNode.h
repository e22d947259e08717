#pragma once

#include <string>
#include <vector>

#include "Classes/social/chat/CChatProxy.h"
#include "Classes/ui/panels/CPanelBase.h"

class ChatFriendList;
class ListBase;

// One row of the chat: a line, a private line in its bubble, or a contact.
class CPanelChatNode : public CPanelBase {
public:
    using Line = CChatProxy::chatInfo;

    static CPanelChatNode* addTo(const Ui& row, const std::string& layout, int channel);  // null without the layout
    static CPanelChatNode* findIn(const ListBase& list, int rows, int userId);            // among the rows in sight
    static Size getBackSize(int /*channel*/) { return {350, 100}; }
    static bool isChinese(char byte) { return byte & 0x80; }
    static std::vector<std::string> sliptLine(const std::string& text, int width);

    CPanelChatNode() : CPanelBase("PanelChatNode") {}
    void buildControls(int channel);
    void setSelfData(int userId) { userId_ = userId; }

    void setWorldChatInfo(const Line& said);
    void setPrivateChatInfo(const Line& line);
    void setPrivateChatPlayerInfo(const _strPlayerInfo* /*profile*/) {}

    void setPrivateLstInfo(ChatFriendList* list, int userId);  // asks for a profile that is not known
    void setChatLstPlayerInfo(ChatFriendList* list, const _strPlayerInfo* profile);
    void setSheidlState(bool blocked);
    void showPaoPao(const std::string& text);

    // No service plays a voice, so the music plays on.
    virtual void onDownloadVoiceListern(int result) { logLine("voice download: %d", result); }
    virtual void onFinishPlayListern() {}
    void playVoice() {}

private:
    Ui showOnly(int part);
    void showVoice(const Ui& box, const Ui& play, const Ui& unheard, const Line& line);
    void onChatSayClick(const Line& line, const Ui& unheard);
    static void onNameClick(int userId);
    void onHomeBtnClick();
    void onChatBtnClick();
    void onHeadBtnClick();
    void onCanChatClick();
    void onNoChatClick();

    int userId_ = 0;
};
