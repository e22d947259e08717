#pragma once

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// The hub's button for the shops. Its red dot tells of a free capsule.
class mainUINodeLayer_shop : public Layer {
public:
    static constexpr int kTag = 404;  // in the hub

    static mainUINodeLayer_shop* create() { return make<mainUINodeLayer_shop>(); }
    static void sta_fold() {}  // it never unfolds
    bool init() override;

private:
    void refreshRedPoint();
    void BtnMain();
    void BtnClothes();
    void BtnFurniture();
    void BtnCouple();
    void BtnGashapon();

    Ui mainDot_, capsuleDot_;
};
