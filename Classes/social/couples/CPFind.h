#pragma once

#include "Classes/social/couples/CPManager.h"
#include "Classes/social/friends/Portraits.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// Finds a partner: the player's own card with wish and labels, and the candidates of the last search.
class CPFind : public Popup<CPFind> {
public:
    static constexpr int kTag = 487;
    static constexpr Place kPlace{.tag = kTag, .z = 101, .dim = 0, .stacks = true, .priority = -415};

    bool init() override;
    void refreshHopeCD();
    void refreshSign();
    void refreshLayer();

private:
    void showOwnCard();
    void showOwnRank();
    void onFreeTime(float);
    void showModifyHopeDec();
    void modifyHopeDec(const std::string& wish);
    void BtnSendHope();
    void BtnrefreshCPList();
    void onBack();
    void fillRow(Ui row, const CP_FRIEND_INFO& candidate);
    void onCpButtion(int userId, const std::string& nick);

    Ui root_;
    Portraits portraits_;
    List<CP_FRIEND_INFO> list_;
    std::string wish_;
    long wishFreeAt_ = 0;  // by the server's clock
};
