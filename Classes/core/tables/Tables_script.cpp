// The small tables, and the analytics that reads one.
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/tables/designXML.h"
#include "Classes/core/tables/suitsXML.h"
#include "engine/script/Binder.h"

BIND(core) {
    module.type<designXML>("designXML", base<Object>)
        .function<&designXML::getInstance>("getInstance")
        .method<&designXML::getTotalDesignNum>("getTotalDesignNum")
        .method<&designXML::getTotalAdvanceNum>("getTotalAdvanceNum")
        .method<&designXML::getCostIdByRewardId>("getCostIdByRewardId")
        .method<&designXML::getBreakNumById>("getBreakNumById")
        .method<&designXML::getResolvesNum>("getResolvesNum")
        .method<&designXML::getColorNum>("getColorNum")
        .method<&designXML::getFirstColorId>("getFirstColorId")
        .method<&designXML::getclothIdByColorId>("getclothIdByColorId")
        .method<&designXML::getItemIdByPrintId>("getItemIdByPrintId")
        .method<&designXML::getPrintIdByClothId>("getPrintIdByClothId")
        .method<&designXML::getClothInfoByLua>("getClothInfoByLua")
        .method<&designXML::getColorInfoByLua>("getColorInfoByLua");

    module.type<suitsXML>("suitsXML", sealedBase<Object>)
        .constructor<>()
        .function<&suitsXML::getInstance>("getInstance")
        .method<&suitsXML::readsuitsXML>("readsuitsXML")
        .method<&suitsXML::getsuitsSexById>("getsuitsSexById")
        .method<&suitsXML::getsuitsNameById>("getsuitsNameById")
        .method<&suitsXML::getsuitsDesById>("getsuitsDesById")
        .method<&suitsXML::getsuitsClothVecById>("getsuitsClothVecById")
        .method<&suitsXML::issuitsExist>("issuitsExist")
        .method<&suitsXML::getclothNumById>("getclothNumById")
        .method<&suitsXML::getsuitArchiveState>("getsuitArchiveState")
        .method<&suitsXML::getSuitIconAddr>("getSuitIconAddr")
        .method<&suitsXML::getSuitImageAddr>("getSuitImageAddr")
        .method<&suitsXML::getAllArchiveSuitIdsBySex>("getAllArchiveSuitIdsBySex")
        .method<&suitsXML::isSuitAllHave>("isSuitAllHave");

    module.type<TalkingDataManager>("TalkingDataManager")
        .function<&TalkingDataManager::onGameStart>("onGameStart")
        .function<&TalkingDataManager::onAccountLogin>("onAccountLogin")
        .function<&TalkingDataManager::onAccountLogin>("onAccountLoginIgnoreType")
        .function<&TalkingDataManager::saveValueWithKey>("saveValueWithKey")
        .function<&TalkingDataManager::onMissionBegin>("onMissionBegin")
        .function<&TalkingDataManager::onMissionBeginLua>("onMissionBeginLua")
        .function<&TalkingDataManager::onMissionCompleted>("onMissionCompleted")
        .function<&TalkingDataManager::onMissionCompletedLua>("onMissionCompletedLua")
        .function<&TalkingDataManager::onCustomEvent>("onCustomEvent", defaults<true>)
        .function<&TalkingDataManager::onCustomEventWithDirectParameter>("onCustomEventWithDirectParameter")
        .function<&TalkingDataManager::onCustomEventWithOnlyOne>("onCustomEventWithOnlyOne")
        .function<&TalkingDataManager::onReward>("onReward");
}
