#include "Classes/sdk/IOSPush.h"
#include "engine/script/Binder.h"

BIND(sdk) {
    module.type<IOSPush>("IOSPush", base<Object>)
        .function<&IOSPush::GetInstance>("GetInstance")
        .method<&IOSPush::addLocalPushData>("addLocalPushData")
        .method<&IOSPush::removeLocalPushDataByTag>("removeLocalPushDataByTag")
        .method<&IOSPush::removeAllLocalPushData>("removeAllLocalPushData");
}
