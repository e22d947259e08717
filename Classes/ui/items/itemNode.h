#pragma once

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// An item in a bubble: picture, name, how many the player has, and how rare it is. Shown from setItemId() on.
class itemNode : public Layer {
public:
    static itemNode* create(int itemId) { return make<itemNode>(itemId); }
    explicit itemNode(int itemId) : itemId_(itemId) {}
    bool init() override;

    void setItemId(int itemId);
    void showWithId();
    void showNum();
    void showNum(bool shown);  // on from the start, but nothing is shown of what the player lacks
    void showHaveFlag();
    void showHaveFlag(bool shown);  // a mark on what the player has; off from the start
    void showRate();
    void setTouchCallBack(const Method<int>& tapped) { tapped_ = tapped; }  // gets the item's id
    void setSelectedFlag(bool selected) { selected_ = selected; }
    bool getSelectedFlag() const { return selected_; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;

private:
    int itemId_;
    bool showsHaveFlag_ = false, showsNumber_ = true, selected_ = false;
    Method<int> tapped_;
    Ui icon_, name_, number_, numberNode_, haveFlag_, rate_;
};
