#include "Classes/ui/items/CommonGetTips.h"

#include "engine/draw/Label.h"

CommonGetTips* CommonGetTips::createCommonGetTips(bool addToScene) { return addToScene || find() ? open() : create(); }

bool CommonGetTips::init() {
    constexpr int kPicture = 2, kTitle = 5, kInfo = 6;
    Ui root = showLayout("myProfileTitle");
    picture_ = root[kPicture];
    title_ = root[kTitle].bold(ink::kBrown, 0.1f);
    info_ = root[kInfo].size({340, 200}).align(Align::Center, VerticalAlign::Center);
    info_.color(ink::kTaupe).stroke(ink::kCream, 0.5f);
    closeOnAnyTap();
    return root;
}
