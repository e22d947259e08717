#include "demo/play/Screens.h"

#include "Classes/shop/vip/CBuyProxy.h"
#include "Classes/shop/vip/VIPLayer.h"
#include "Classes/shop/vip/VIPManager.h"
#include "engine/script/Binder.h"

namespace {

void offerClothes() {
    CBuyProxy* order = CBuyProxy::getInstancePtr();
    order->setmoneyType(1);
    order->setmoneyValue(30);
    order->openPanel(PAY_RECOMMEND_CLOTHES);
}

const Screens screens{
    {"vip", [] { VIPManager::getInstance()->createVIPLayer(VIPLAYER_MAIN); }, "tap outside"},
    {"vip-privileges", [] { VIPManager::getInstance()->createVIPLayer(VIPLAYER_DETAIL); }, "tap outside"},
    {"buy-stamina", [] { CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_BUYPOWER); }},
    {"buy-gold", [] { CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_BUYGOLD); }},
    {"buy-clothes", offerClothes},
    {"buy-none-left", [] { CBuyProxy::getInstancePtr()->openPanel(NO_PURCHASES_LEFT); }},
};

}  // namespace

// For the view "VIP".
BIND(demo) {
    module.function<[](int page) -> Layer* { return VIPLayer::open(page); }>("openVIPLayer");
}
