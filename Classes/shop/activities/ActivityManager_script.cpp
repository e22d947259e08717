#include "Classes/shop/activities/ActivityManager.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.type<ActivityManager>("ActivityManager", base<Object>)
        .constructor<>()
        .function<&ActivityManager::getInstance>("getInstance")
        .function<&ActivityManager::destoryInstance>("destoryInstance")
        .method<&ActivityManager::readActivityXML>("readActivityXML")
        .method<&ActivityManager::getDailyPowerInfoFromServer>("getDailyPowerInfoFromServer")
        .method<&ActivityManager::updateDailyPowerRed>("updateDailyPowerRed")
        .method<&ActivityManager::updateActivityRed>("updateActivityRed")
        .method<&ActivityManager::getmthProComData>("getmthProComData")
        .method<&ActivityManager::getmthTotalComData>("getmthTotalComData")
        .method<&ActivityManager::openByName>("openByName", returnsTexts)
        .method<&ActivityManager::getmthLimitArray>("getmthLimitArray");
}
