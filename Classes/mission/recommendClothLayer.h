#pragma once

#include <vector>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The clothes that the mission being played recommends: to be put on, looked up, or in a hard mission first unlocked
// for a price. create() answers null when it recommends none. The list appears with one of the two calls below.
class recommendClothLayer : public Popup<recommendClothLayer> {
public:
    static constexpr int kTag = 120;
    static constexpr Place kPlace{.tag = kTag, .z = 100, .priority = -404};

    static recommendClothLayer* getRecommendClothLayer() { return find(); }

    bool init() override;
    void onExit() override;
    void destoryLayer() { close(); }

    void setInuseClothVec(const std::vector<int>& wornIds);
    void initClothInUsedState();
    bool isClothInUsed(int clothId) const;

    void netCallBackCreateView();  // the server has told which are unlocked
    // The server has unlocked one: it is paid for, whatever is shown by now.
    static void unlocked(int gate, int mission, int type, unsigned paidIndex);

private:
    struct Entry {
        int clothId = 0;
        int paidIndex = -1;  // −1: free
        int currency = 0;    // 0 gold, 1 diamonds
        int price = 0;
        int unlockKey = 0;
        bool locked = false;
    };

    void initTableview();
    void refreshTableView(int paidIndex);
    void fillRow(Ui row, const Entry& entry);
    void offerToUnlock(const Entry& entry);
    void btnGoto(int clothId);

    std::vector<Entry> entries_;
    std::vector<int> worn_;
    Ui box_;
    List<Entry> list_;
};
