#pragma once

#include "Classes/core/Property.h"
#include "Classes/ui/Popup.h"

enum CLOTHDETAIL_LAYER_STATE {
    CLOTHDETAIL_LAYER_REWARD = 1,   // under the item-received popup, which takes its touches
    CLOTHDETAIL_LAYER_PREVIEW = 2,  // while a finger holds an item cell
    CLOTHDETAIL_LAYER_GETWAY = 3,   // with the button that tells where to get it
};

// The card of one item of any kind: picture, name and count, description, stars and style scores.
class popupClothesDetail : public Popup<popupClothesDetail> {
    PROPERTY(int, ItemID)
    PROPERTY(int, ItemNum)

public:
    static constexpr int kTag = 123;
    static constexpr Place kPlace{.tag = kTag, .z = 1000, .dim = 0, .priority = -768};

    // A card that is open already is filled anew, and stays where it is.
    static void showItemInfoById(int itemId, int layerType, Point offset = {});
    static bool removePopupClothesDetail();  // whether there was one
    static popupClothesDetail* onScene();    // the card that is the running scene's own child, or null

    bool init() override;
    void setItemInfoWithId(int itemId, int count);  // an unknown item closes the card
    void addItemNum(int itemId, int count);         // if that is the item shown
    void setLayerType(int layerType);

    void showGetWay(bool shown);
    void showNewFlag(bool allowed);  // shown when the player has no more of it than the card tells
    void setTitleVisible(bool shown);
    void setParticleVisible(bool shown) { glow_.show(shown); }
    void setBGImgTouchEnabled(bool enabled) { keepsTouchesInside_ = enabled; }
    void removeLayerTouchevent() { setModal(false); }
    void cancel() { close(); }

    bool ccTouchBegan(Touch* touch) override;

private:
    void refreshLayerByType();
    void setItemTitleShow(int itemId);
    void setSexShow();
    void showAction();
    void showWhereToGet();

    Ui card_, dimming_, glow_;
    int layerType_ = CLOTHDETAIL_LAYER_REWARD;
    bool showsGetWay_ = true, showsNewFlag_ = true, showsTitle_ = true, popsUp_ = true, keepsTouchesInside_ = false;
};
