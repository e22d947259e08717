#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/player/clothesItemDetail.h"
#include "engine/script/Binder.h"
#include "engine/script/TouchHandlers.h"

static void bindOutfit(lua::Type<heroShowLayer>& type) {
    type.method<&heroShowLayer::resetSpine>("resetSpine")
        .method<&heroShowLayer::dressCloth>("dressCloth")
        .method<&heroShowLayer::dressClothById>("dressClothById")
        .method<&heroShowLayer::unDressClothById>("unDressClothById")
        .method<&heroShowLayer::setSkinColorAttachment>("setSkinColorAttachment")
        .method<&heroShowLayer::judgeNudeProtection>("judgeNudeProtection")
        .method<&heroShowLayer::judgeNudeProtection_lazyLoad>("judgeNudeProtection_lazyLoad")
        .method<&heroShowLayer::judgeNudeProtectionWithArray>("judgeNudeProtectionWithArray")
        .method<&heroShowLayer::setClothState>("setClothState")
        .method<&heroShowLayer::setClothStateWithArray>("setClothStateWithArray")
        .method<&heroShowLayer::setClothesEff>("setClothesEff")
        .method<&heroShowLayer::takeOffCloth>("takeOffCloth")
        .method<&heroShowLayer::dressUpClothWithCCString>("dressUpClothWithCCString")
        .method<&heroShowLayer::setNeedClothesLazyLoad>("setNeedClothesLazyLoad");
}

static void bindTouches(lua::Type<heroShowLayer>& type) {
    withTouchHandlers(type)
        .method<&heroShowLayer::touchBegin_1>("touchBegin_1")
        .method<&heroShowLayer::touchBegin_2>("touchBegin_2")
        .method<&heroShowLayer::touchSpine>("touchSpine")
        .method<&heroShowLayer::onTouchPos>("onTouchPos")
        .method<&heroShowLayer::setHeroShowTouchPriority>("setHeroShowTouchPriority")
        .method<&heroShowLayer::setHeroShowLayerTouchFlag>("setHeroShowLayerTouchFlag")
        .method<&heroShowLayer::setLockTouch>("setLockTouch")
        .method<&heroShowLayer::setTouchMaxX>("setTouchMaxX");
}

static void bindVoiceAndMovement(lua::Type<heroShowLayer>& type) {
    type.method<&heroShowLayer::isHouseKeeper>("isHouseKeeper")
        .method<&heroShowLayer::getRealDubbingType>("getRealDubbingType")
        .method<&heroShowLayer::setCanDubbing>("setCanDubbing")
        .method<&heroShowLayer::playDubbing>("playDubbing")
        .method<&heroShowLayer::playDaiJiDubbing>("playDaiJiDubbing")
        .method<&heroShowLayer::playDaiJiAnimation>("playDaiJiAnimation")
        .method<&heroShowLayer::addShieldLayerCallBack>("addShieldLayerCallBack")
        .method<&heroShowLayer::reduceShieldLayerCallBack>("reduceShieldLayerCallBack")
        .method<&heroShowLayer::updateCallBack>("updateCallBack")
        .method<&heroShowLayer::unScheduleDaiJiDubbing>("unScheduleDaiJiDubbing")
        .method<&heroShowLayer::setHeroUpdateState>("setHeroUpdateState")
        .method<&heroShowLayer::playAnimation>("playAnimation", defaults<false>)
        .method<&heroShowLayer::stopAnimation>("stopAnimation")
        .method<&heroShowLayer::CplayAction>("CplayAction")
        .method<&heroShowLayer::resumeUpdate>("resumeUpdate");
}

static void bindFields(lua::Type<heroShowLayer>& type) {
    type.variable<&heroShowLayer::m_clothVec>("m_clothVec")
        .variable<&heroShowLayer::m_TouchPriforty>("m_TouchPriforty")
        .variable<&heroShowLayer::m_sex>("m_sex")
        .variable<&heroShowLayer::m_npcID>("m_npcID")
        .variable<&heroShowLayer::spineAnimationNumber>("spineAnimationNumber")
        .variable<&heroShowLayer::headLock>("headLock")
        .variable<&heroShowLayer::m_lockTouch>("m_lockTouch")
        .variable<&heroShowLayer::m_isClickBody>("m_isClickBody")
        .variable<&heroShowLayer::heroClothArray>("heroClothArray")
        .variable<&heroShowLayer::daijiDubbingTimeRecord>("daijiDubbingTimeRecord")
        .variable<&heroShowLayer::m_isHouseKeeper>("m_isHouseKeeper")
        .variable<&heroShowLayer::m_shieldLayerNum>("m_shieldLayerNum")
        .variable<&heroShowLayer::m_danDubbing>("m_danDubbing")
        .variable<&heroShowLayer::m_touchTime>("m_touchTime")
        .variable<&heroShowLayer::m_touchRecord>("m_touchRecord")
        .variable<&heroShowLayer::sn>("sn")
        .variable<&heroShowLayer::m_needClothesLazyLoad>("m_needClothesLazyLoad");
}

BIND(avatar) {
    auto type = module.type<heroShowLayer>("heroShowLayer", base<Layer>);
    type.constructor<>()
        .constructor<int>()
        .constructor<int, std::vector<int>, int>()
        .function<[](int sex, const std::vector<int>& clothes, int priority) {
            return heroShowLayer::create(sex, clothes, priority);
        }>("create", defaults<heroShowLayer::kUsualPriority>)
        .function<[](int sex, int priority) { return heroShowLayer::create(sex, priority); }>(
            "create", defaults<heroShowLayer::kUsualPriority>)
        .function<[](int sex, int priority) { return heroShowLayer::create(sex, priority); }>("createWithPriority")
        .method<[](heroShowLayer& figure, int priority) { return figure.init(priority); }>("init")
        .method<&heroShowLayer::onEnter>("onEnter")
        .method<&heroShowLayer::onExit>("onExit")
        .method<&heroShowLayer::initSpine>("initSpine")
        .method<&heroShowLayer::setSex>("setSex")
        .method<&heroShowLayer::getSex>("getSex")
        .method<&heroShowLayer::getSn>("getSn")
        .method<&heroShowLayer::setNPCId>("setNPCId")
        .method<&heroShowLayer::getNpcID>("getNpcID");
    bindOutfit(type);
    bindTouches(type);
    bindVoiceAndMovement(type);
    bindFields(type);
}
