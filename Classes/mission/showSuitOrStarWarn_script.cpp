#include "Classes/mission/showSuitOrStarWarn.h"
#include "engine/script/Binder.h"

BIND(mission) {
    module.type<showSuitOrStarWarn>("showSuitOrStarWarn", base<Object>)
        .function<&showSuitOrStarWarn::getInstance>("getInstance")
        .method<&showSuitOrStarWarn::showWarn>("showWarn")
        .method<&showSuitOrStarWarn::btnEnsure>("btnEnsure", defaults<nullptr>);
}
