#include "Classes/core/scripts/NativeShareManager.h"
#include "engine/script/Binder.h"

BIND(app) {
    using Share = NativeShareManager;
    using ToMany = void (*)(Array*, Dictionary*, ScriptFunction);
    using ToOne = void (*)(int, Dictionary*, ScriptFunction);
    module.type<Share>("NativeShareManager")
        .function<&Share::setHandler>("setHandler")
        .function<&Share::resetHandler>("resetHandler")
        .function<&Share::registerSDK>("registerSDK")
        .function<&Share::authorize>("authorize", defaults<nullptr>)
        .function<&Share::cancelAuthorize>("cancelAuthorize")
        .function<&Share::isAuthorizedValid>("isAuthorizedValid")
        .function<&Share::getAuthInfo>("getAuthInfo")
        .function<&Share::isClientValid>("isClientValid")
        .function<&Share::getUserInfo>("getUserInfo", defaults<nullptr>)
        .function<&Share::shareContent>("shareContent", defaults<nullptr>)
        .function<&Share::showEditView>("showEditView", defaults<nullptr>)
        .function<&Share::showMenuView>("showMenuView", defaults<0>)
        .function<ToMany(&Share::oneKeyShareContent)>("oneKeyShareContent", defaults<nullptr>)
        .function<ToOne(&Share::oneKeyShareContent)>("oneKeyShareContent", defaults<nullptr>)
        .function<&Share::getFriendList>("getFriendList", defaults<nullptr>)
        .function<&Share::addFriend>("addFriend", defaults<nullptr>)
        .function<&Share::toast>("toast")
        .function<&Share::shareWithConfigurationFile>("shareWithConfigurationFile", defaults<nullptr>)
        .function<&Share::setObject>("setObject")
        .function<&Share::saveImageToAlbum>("saveImageToAlbum", defaults<nullptr>);
}
