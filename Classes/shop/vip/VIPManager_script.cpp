#include "Classes/shop/vip/VIPLayer.h"
#include "Classes/shop/vip/VIPManager.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.constant("VIPLAYER_NONE", VIPLAYER_NONE)
        .constant("VIPLAYER_MAIN", VIPLAYER_MAIN)
        .constant("VIPLAYER_DETAIL", VIPLAYER_DETAIL);
    module.constant("VIP_RESTRICTION_BUYPOWER", VIP_RESTRICTION_BUYPOWER)
        .constant("VIP_RESTRICTION_BUYGOLD", VIP_RESTRICTION_BUYGOLD)
        .constant("VIP_RESTRICTION_BUYARENA", VIP_RESTRICTION_BUYARENA)
        .constant("VIP_RESTRICTION_NPCTIME", VIP_RESTRICTION_NPCTIME)
        .constant("VIP_RESTRICTION_ELITETIME", VIP_RESTRICTION_ELITETIME)
        .constant("VIP_RESTRICTION_FURNEXCHANGE", VIP_RESTRICTION_FURNEXCHANGE)
        .constant("VIP_RESTRICTION_ELIMINATE", VIP_RESTRICTION_ELIMINATE)
        .constant("VIP_RESTRICTION_TINGYUAN_WISH", VIP_RESTRICTION_TINGYUAN_WISH)
        .constant("VIP_RESTRICTION_PUBLIC_SCENE_DIG", VIP_RESTRICTION_PUBLIC_SCENE_DIG)
        .constant("PAY_RECOMMEND_CLOTHES", PAY_RECOMMEND_CLOTHES)
        .constant("VIP_RESTRICTION_NUM", VIP_RESTRICTION_NUM);
    module.constant("VIP_GIFT_STATE_UNARCHIEVE", VIP_GIFT_STATE_UNARCHIEVE)
        .constant("VIP_GIFT_STATE_ARCHIEVED", VIP_GIFT_STATE_ARCHIEVED)
        .constant("VIP_GIFT_STATE_GOT", VIP_GIFT_STATE_GOT)
        .constant("VIP_GIFT_STATE_UNKNOW", VIP_GIFT_STATE_UNKNOW);

    module.type<_strRestriction>("_strRestriction", base<Object>)
        .variable<&_strRestriction::resType>("resType")
        .variable<&_strRestriction::limit>("limit")
        .variable<&_strRestriction::des>("des");

    module.type<_strVIPReward>("_strVIPReward", base<Object>)
        .variable<&_strVIPReward::type>("type")
        .variable<&_strVIPReward::item>("item");

    module.type<_strVIP>("_strVIP", base<Object>)
        .method<&_strVIP::getRestrictionVec>("getRestrictionVec")
        .method<&_strVIP::getRewaredVec>("getRewaredVec")
        .method<&_strVIP::getDailyGiftVec>("getDailyGiftVec")
        .variable<&_strVIP::level>("level")
        .variable<&_strVIP::diamond>("diamond")
        .variable<&_strVIP::restrictionVec>("restrictionVec")
        .variable<&_strVIP::rewaredVec>("rewaredVec")
        .variable<&_strVIP::dailyGiftVec>("dailyGiftVec");

    module.type<_strVIPCommonDate>("_strVIPCommonDate")
        .variable<&_strVIPCommonDate::type>("type")
        .variable<&_strVIPCommonDate::commondate>("commondate")
        .variable<&_strVIPCommonDate::costtype>("costtype")
        .variable<&_strVIPCommonDate::cost_pertime>("cost_pertime")
        .variable<&_strVIPCommonDate::reward_pertime>("reward_pertime");

    module.type<VIPManager>("VIPManager", base<Object>)
        .function<&VIPManager::getInstance>("getInstance")
        .method<[](VIPManager& vip, int total) { return vip.getVIPLevel(total); }>("getVIPLevel")
        .method<[](VIPManager& vip) { return vip.getVIPLevel(); }>("getVIPLevel")
        .method<&VIPManager::readVIPXML>("readVIPXML")
        .method<&VIPManager::resetVIPInfoMap>("resetVIPInfoMap")
        .method<&VIPManager::getCommonDataFromServer>("getCommonDataFromServer")
        .method<&VIPManager::addTotalDiamond>("addTotalDiamond")
        .method<&VIPManager::setTotalDiamond>("setTotalDiamond")
        .method<&VIPManager::getTotalDiamond>("getTotalDiamond")
        .method<&VIPManager::setVIPLevel>("setVIPLevel")
        .method<&VIPManager::getMaxVIPLevel>("getMaxVIPLevel")
        .method<&VIPManager::getNextVIPLevel>("getNextVIPLevel")
        .method<&VIPManager::needDiamondToNextLevel>("needDiamondToNextLevel")
        .method<&VIPManager::currentLevelHave>("currentLevelHave")
        .method<&VIPManager::getLevelTotalDiamond>("getLevelTotalDiamond")
        .method<&VIPManager::getCurrentLevelPercent>("getCurrentLevelPercent")
        .method<&VIPManager::getVIPInfo>("getVIPInfo")
        .method<&VIPManager::getVIPRewardByLevel>("getVIPRewardByLevel")
        .method<&VIPManager::getVIPSuitRewardByLevel>("getVIPSuitRewardByLevel")
        .method<&VIPManager::canGetRewardByLevel>("canGetRewardByLevel")
        .method<&VIPManager::getRewardByLevel>("getRewardByLevel")
        .method<&VIPManager::getRewardCallBack>("getRewardCallBack")
        .method<&VIPManager::getVipCommonDate>("getVipCommonDate")
        .method<&VIPManager::getVIPLevelForChallengeTen>("getVIPLevelForChallengeTen")
        .method<&VIPManager::judgetCanChangeTen>("judgetCanChangeTen")
        .method<&VIPManager::getVipPrivilege>("getVipPrivilege")
        .method<&VIPManager::getVipSuits>("getVipSuits")
        .method<&VIPManager::getRestrictionTimeByType>("getRestrictionTimeByType")
        .method<&VIPManager::getVIPNowInfoValueByVIPLevelAndType>("getVIPNowInfoValueByVIPLevelAndType")
        .method<&VIPManager::getVIPNowInfoValueByType>("getVIPNowInfoValueByType")
        .method<&VIPManager::getUserTimeByType>("getUserTimeByType")
        .method<&VIPManager::getMaxBuyTime>("getMaxBuyTime")
        .method<&VIPManager::getMaxBuyTimeByVIP>("getMaxBuyTimeByVIP")
        .method<&VIPManager::createVIPLayer>("createVIPLayer")
        .method<&VIPManager::getVIPLayer>("getVIPLayer");
}
