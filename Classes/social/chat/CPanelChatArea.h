#pragma once

#include "Classes/social/chat/ChatWindow.h"

// Asks for the text of a horn, a line that everybody sees, and sells horns.
class CPanelChatArea : public ChatWindow<CPanelChatArea> {
public:
    static constexpr const char *kName = "PanelChatArea", *kLayout = "chatAreaUI.ccbi";

    void buildControls() override;
    void reflashHorn();
    void showBuyHornPanel(bool shown);

    bool ccTouchBegan(Touch* touch) override;

private:
    void initUIInfo();
    void showBuyNum();
    void onSendClick();
    void onNoSendClick();
    void onBuyHornClick();
    void onBuyClick();
    void onNoBuyClick() { showBuyHornPanel(false); }
    void onAddClick();
    void onReduceClick();

    Ui input_;
};
