#pragma once

#include "Classes/ui/panels/CPanelBase.h"

struct strCloth;

// A cloth with its name and stars; a tap opens its card. Whoever makes it sets its tag to the item's id.
class CPanelClothItemNode : public CPanelBase {
public:
    CPanelClothItemNode() : CPanelBase("PanelClothItemNode") {}
    void buildControls() override;

    void setItemInfo(const strCloth* cloth, Size fit = {});  // the icon is 100 wide, or shrunk into `fit`
    void setTipParent(Node* parent, Point point) {
        tipParent_ = parent;
        tipPoint_ = point;
    }
    void setIntUserData(int data) { userData_ = data; }
    void setItemClickCallback(const Method<int, int>& clicked) { clicked_ = clicked; }  // item id, user data
    void setBtnEnable(bool enabled);
    void setBtnTouchPriority(int priority);

private:
    void onBtnClick();

    Weak<Node> tipParent_;
    Point tipPoint_;
    Method<int, int> clicked_;
    int userData_ = 0;
    Point starsHome_;  // of the row of five
};
