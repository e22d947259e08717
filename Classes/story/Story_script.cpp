#include "Classes/story/HelloWorld_new.h"
#include "Classes/story/ZoomControllerLayer.h"
#include "Classes/story/player_new.h"
#include "Classes/story/popupAcceptMission_new.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"
#include "engine/script/TouchHandlers.h"

BIND(story) {
    withTouchHandlers(module.type<player_new>("player_new", base<virtualPlayer>))
        .constructor<>()
        .function<&player_new::create>("create")
        .method<&player_new::onEnter>("onEnter")
        .method<&player_new::onExit>("onExit")
        .method<&player_new::touchPlayer>("touchPlayer")
        .method<&player_new::unTouchPlayerCallBack>("unTouchPlayerCallBack")
        .method<&player_new::resetPlayerCloth>("resetPlayerCloth")
        .method<&player_new::playerLogic>("playerLogic")
        .method<&player_new::storyCallBackPlayerLogicFinish>("storyCallBackPlayerLogicFinish")
        .method<&player_new::storyPlayAnimation>("storyPlayAnimation")
        .method<&player_new::refreshOrientation>("refreshOrientation")
        .method<&player_new::movementCallback>("movementCallback")
        .method<&player_new::onFrameEvent>("onFrameEvent")
        .method<&player_new::playAnimationHuXi>("playAnimationHuXi")
        .method<&player_new::judgeCanInteractive>("judgeCanInteractive")
        .method<&player_new::playAnimationZuoXia>("playAnimationZuoXia")
        .method<&player_new::playAnimationShuiJiao>("playAnimationShuiJiao")
        .method<&player_new::playAnimationXiZao>("playAnimationXiZao")
        .method<&player_new::playAnimationDaKaiMianBan>("playAnimationDaKaiMianBan")
        .method<&player_new::playAnimationGaoXing>("playAnimationGaoXing")
        .method<&player_new::showTaskPao>("showTaskPao")
        .method<&player_new::deleteTaskPao>("deleteTaskPao")
        .method<&player_new::collideRect>("collideRect")
        .method<[](player_new& self, Point target, groundItem* item, const std::string& text, bool keepWandering,
                   bool byWandering) { self.netCallbackPlayerLogic(target, item, text, keepWandering, byWandering); }>(
            "netCallbackPlayerLogic")
        .method<[](player_new& self, const std::string& picture, float showSeconds, float storySeconds) {
            self.showXinQing(picture, showSeconds, storySeconds);
        }>("showXinQing")
        .method<&player_new::refreshNPCOrientation>("refreshNPCOrientation")
        .method<&player_new::playMoveEndToStory>("playMoveEndToStory")
        .method<&player_new::playItemEndToStory>("playItemEndToStory")
        .method<&player_new::update>("update")
        .method<[](player_new& self, int kind, int targetId) { self.AutotaskMove(kind, targetId); }>("AutotaskMove")
        .method<&player_new::AutotaskMove>("AutotaskMove");

    module.type<HelloWorld_new>("HelloWorld_new", base<virtualHelloWorld>)
        .constructor<>()
        .function<&HelloWorld_new::create>("create")
        .method<&HelloWorld_new::init>("init")
        .method<&HelloWorld_new::onEnter>("onEnter")
        .method<&HelloWorld_new::onExit>("onExit")
        .method<&HelloWorld_new::onlyCreatePlayer>("onlyCreatePlayer")
        .method<&HelloWorld_new::createSelf>("createSelf")
        .method<&HelloWorld_new::createOtherPlayerWithId>("createOtherPlayerWithId")
        .method<&HelloWorld_new::createHouseKeeper>("createHouseKeeper")
        .method<&HelloWorld_new::compareIsMovePath>("compareIsMovePath")
        .method<&HelloWorld_new::setFurnitureOpa>("setFurnitureOpa")
        .method<&HelloWorld_new::setTaskGroundArray>("setTaskGroundArray")
        .method<&HelloWorld_new::getTaskGroundArray>("getTaskGroundArray");

    using Root = ZoomControllerLayer;
    module.type<Root>("ZoomControllerLayer", base<Layer>)
        .constructor<>()
        .function<&Root::scene>("scene")
        .function<&Root::create>("create")
        .function<&Root::giveSomeClothes>("giveSomeClothes", defaults<nullptr>)
        .function<&Root::enterMissionRoom>("enterMissionRoom")
        .method<&Root::init>("init")
        .method<&Root::onEnter>("onEnter")
        .method<&Root::onExit>("onExit")
        .method<&Root::changeBackToStory>("changeBackToStory")
        .method<&Root::canRemove>("canRemove")
        .method<&Root::initData>("initData")
        .method<&Root::initDataAfterLoading>("initDataAfterLoading")
        .method<&Root::startAnimation>("startAnimation")
        .method<&Root::startTaskFrame>("startTaskFrame")
        .method<&Root::backToZoomLayer>("backToZoomLayer")
        .method<&Root::update>("update")
        .method<&Root::cameraFollowTargetNPC>("cameraFollowTargetNPC")
        .method<&Root::cameraStopFollowTargetNPC>("cameraStopFollowTargetNPC")
        .method<&Root::cameraToTarget>("cameraToTarget")
        .method<&Root::cameraFollowTargetPoint>("cameraFollowTargetPoint")
        .method<&Root::storyNextStep>("storyNextStep");

    using Offer = popupAcceptMission_new;
    module.type<Offer>("popupAcceptMission_new", sealedBase<Layer>)
        .function<[] { return Offer::create(); }>("create")
        .method<&Offer::init>("init")
        .method<[](Offer& offer) { offer.onEnter(); }>("onEnter")
        .method<[](Offer& offer) { offer.onExit(); }>("onExit")
        .method<[](Offer& offer, Touch& touch, Object*) { return offer.ccTouchBegan(&touch); }>("ccTouchBegan",
                                                                                                defaults<nullptr>)
        .method<&Offer::accept>("accept", defaults<nullptr>)
        .method<&Offer::cancel>("cancel", defaults<nullptr>);
}
