#include "Classes/sdk/SDKManager.h"
#include "engine/script/Binder.h"

BIND(sdk) {
    module.type<SDKManager>("SDKManager", base<Object>)
        .function<&SDKManager::getInstance>("getInstance")
        .function<&SDKManager::destoryInstance>("destoryInstance")
        .method<&SDKManager::initSDK>("initSDK")
        .method<&SDKManager::logIn>("logIn")
        .method<&SDKManager::bindPhone>("bindPhone")
        .method<&SDKManager::checkHadBindPhone>("checkHadBindPhone")
        .method<&SDKManager::isIpv6>("isIpv6")
        .method<&SDKManager::openUserListView>("openUserListView");
}
