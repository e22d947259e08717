#include "Classes/navigation/CShopEnterProxy.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.type<CShopEnterProxy>("CShopEnterProxy", base<CProxyBase>)
        .constructor<>()
        .function<&CShopEnterProxy::getInstancePtr>("getInstancePtr")
        .function<&CShopEnterProxy::destoryInstance>("destoryInstance")
        .method<&CShopEnterProxy::openPanel>("openPanel")
        .method<&CShopEnterProxy::close>("close")
        .method<&CShopEnterProxy::getClothName>("getClothName")
        .method<&CShopEnterProxy::getClothPicName>("getClothPicName")
        .method<&CShopEnterProxy::getGoType>("getGoType")
        .method<&CShopEnterProxy::getGoID>("getGoID")
        .method<&CShopEnterProxy::getActiveList>("getActiveList");

    module.type<CShopEnterProxy::activeStruct>("CShopEnterProxy.activeStruct")
        .variable<&CShopEnterProxy::activeStruct::id>("id")
        .variable<&CShopEnterProxy::activeStruct::icon>("icon");
}
