#pragma once

#include "Classes/social/chat/ChatWindow.h"
#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"

class CPanelChatNode;

// Whom the player may talk to: friends, those nearby, and recent partners. It lies over the chat's window.
class ChatFriendList : public ChatWindow<ChatFriendList> {
public:
    static constexpr const char *kName = "ChatFriendList", *kLayout = "chatUIFriendnew.ccbi";

    void buildControls() override;
    void adjustScreen() override;
    void onExit() override;

    void selectChancel(int channel);  // as a tap on its tab does
    void setChancel(int channel);     // shows what the model has chosen
    void reflashChat();
    void setShiedlState(int userId);
    void showCurrentChatBtn(bool shown);
    CPanelChatNode* getChatNodeBySelfData(int userId) const;  // null while it is out of sight
    const Portraits& getPortraits() const { return portraits_; }

    void onBtnClose();
    void onReturnBtnClick() { logLine("onReturnBtnClick"); }
    void onShrinkExpandChange(bool shrunk);
    void showChatRedPoint(bool /*shown*/) {}
    void createModel(const _strPlayerInfo* /*info*/) {}

private:
    const List<int>* currentList() const;  // null while the model shows a channel of lines
    std::vector<int> people() const;
    void follow();
    void createChatNode(Ui row, const int& userId);
    void onSelPage(int tab);

    Portraits portraits_;
    List<int> lists_[3];  // user ids
};
