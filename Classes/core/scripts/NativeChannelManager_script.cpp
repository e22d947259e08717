#include "Classes/core/scripts/NativeChannelManager.h"
#include "engine/script/Binder.h"

BIND(app) {
    module.type<NativeChannelManager>("NativeChannelManager", base<Object>)
        .function<&NativeChannelManager::setHandler>("setHandler")
        .function<&NativeChannelManager::checkMethodExist>("checkMethodExist")
        .function<&NativeChannelManager::initSdk>("initSdk")
        .function<&NativeChannelManager::login>("login")
        .function<&NativeChannelManager::logout>("logout")
        .function<&NativeChannelManager::openChangePassWordView>("openChangePassWordView")
        .function<&NativeChannelManager::unBindPhone>("unBindPhone")
        .function<&NativeChannelManager::authWithChannel>("authWithChannel")
        .function<&NativeChannelManager::hasBindChannel>("hasBindChannel")
        .function<&NativeChannelManager::bindWithChannel>("bindWithChannel")
        .function<&NativeChannelManager::getLastLoginChannel>("getLastLoginChannel")
        .function<&NativeChannelManager::setSdkBaseURL>("setSdkBaseURL");
}
