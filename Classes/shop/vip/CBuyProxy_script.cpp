#include "Classes/shop/vip/CBuyProxy.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.type<CBuyProxy>("CBuyProxy", base<CProxyBase>)
        .constructor<>()
        .function<&CBuyProxy::getInstancePtr>("getInstancePtr")
        .function<&CBuyProxy::destoryInstance>("destoryInstance")
        .method<&CBuyProxy::openPanel>("openPanel")
        .method<&CBuyProxy::getBuyType>("getBuyType")
        .property<&CBuyProxy::getgateId, &CBuyProxy::setgateId>("gateId")
        .property<&CBuyProxy::getmissionId, &CBuyProxy::setmissionId>("missionId")
        .property<&CBuyProxy::getmissionType, &CBuyProxy::setmissionType>("missionType")
        .property<&CBuyProxy::getmoneyValue, &CBuyProxy::setmoneyValue>("moneyValue")
        .property<&CBuyProxy::getmoneyType, &CBuyProxy::setmoneyType>("moneyType");
}
