#include "Classes/fitting/photo/newPhotoShare.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/photo/photoShare.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/draw/Sprite.h"

constexpr int kAboveAll = -9999;

newPhotoShare::newPhotoShare(int sex) : heroShowLayer(sex, {}, kAboveAll) {}

bool newPhotoShare::init(int priority) {
    if (!heroShowLayer::init(priority)) return false;
    setSwallowsTouches(true);
    background_ = CommonUtils::createFittingRoomBgImg(this, MyTools::getSelfUserId());
    return true;
}

void newPhotoShare::initWithNode() {
    auto* controls = photoShare::create(kAboveAll);
    if (!controls) return;
    addChild(controls, 1);
    controls->initWithFigure(this, background_);
}
