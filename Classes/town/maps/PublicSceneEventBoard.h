#pragma once

#include "Classes/ui/Popup.h"

// The board that presents the treasure hunt: a page for each sex, with its prize suit.
class PublicSceneEventBoard : public Popup<PublicSceneEventBoard> {
public:
    static constexpr int kTag = 505;
    static constexpr Place kPlace{.tag = kTag, .z = 100, .dim = 0, .priority = -897, .view = "PublicEvent"};

    bool init() override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

    void refreshMoney();
    void refreshShow();
    void BtnLeft() { turnTo(kFemale); }
    void BtnRight() { turnTo(kMale); }
    void unlockTouchLock();
    void BtnOpenChangeItemBoard();
    void BtnRunToPublicScene();
    void BtnOpenTipBoard();

private:
    enum Page { kMale, kFemale };  // their sexes

    Ui addArrow(float x, float outwards);
    void createLayerFemale() { addPage(kFemale); }
    void createLayerMale() { addPage(kMale); }
    void addPage(Page page);
    Point placeOf(Page page) const;
    void turnTo(Page page);

    Page shown_ = kFemale;
    bool turning_ = false;
    Ui pages_[2], left_, right_;
};
