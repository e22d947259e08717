#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/people/virtualPlayer.h"
#include "engine/anim/Armature.h"
#include "engine/draw/Label.h"
#include "engine/script/Binder.h"
#include "engine/script/TouchHandlers.h"

static void bindIdentity(lua::Type<virtualPlayer>& type) {
    type.method<&virtualPlayer::setUserID>("setUserID")
        .method<&virtualPlayer::getUserID>("getUserID")
        .method<&virtualPlayer::setPlayerName>("setPlayerName")
        .method<&virtualPlayer::showName>("showName")
        .method<&virtualPlayer::titleChangedCallBack>("titleChangedCallBack")
        .method<&virtualPlayer::getUserVIP>("getUserVIP")
        .method<&virtualPlayer::setUserVIP>("setUserVIP")
        .method<&virtualPlayer::resetPlayerCloth>("resetPlayerCloth")
        .method<&virtualPlayer::setClothesData>("setClothesData")
        .method<&virtualPlayer::setHouseKeeperClothesData>("setHouseKeeperClothesData");
}

static void bindWalking(lua::Type<virtualPlayer>& type) {
    type.method<&virtualPlayer::playerLogic>("playerLogic")
        .method<&virtualPlayer::netCallbackPlayerLogic>("netCallbackPlayerLogic")
        .method<&virtualPlayer::stopWalkEffect>("stopWalkEffect")
        .method<&virtualPlayer::stopWalkCallBack>("stopWalkCallBack")
        .method<&virtualPlayer::getZouLuZhengmian>("getZouLuZhengmian")
        .method<&virtualPlayer::getZouluBeimian>("getZouluBeimian")
        .method<&virtualPlayer::refreshOrientation>("refreshOrientation")
        .method<&virtualPlayer::refreshZOrder>("refreshZOrder")
        .method<&virtualPlayer::otherFollowPlayer>("otherFollowPlayer")
        .method<&virtualPlayer::otherFollowPlayerLogic>("otherFollowPlayerLogic")
        .method<&virtualPlayer::updateListernerFollowPlayerEndPoint>("updateListernerFollowPlayerEndPoint")
        .method<&virtualPlayer::sendDigCMDToServer>("sendDigCMDToServer")
        .method<&virtualPlayer::sendDigCMDToServerSuccess>("sendDigCMDToServerSuccess");
}

static void bindPoses(lua::Type<virtualPlayer>& type) {
    type.method<&virtualPlayer::judgeCanInteractive>("judgeCanInteractive")
        .method<&virtualPlayer::playAnimationZuoXia>("playAnimationZuoXia")
        .method<&virtualPlayer::playAnimationShuiJiao>("playAnimationShuiJiao")
        .method<&virtualPlayer::playAnimationXiZao>("playAnimationXiZao")
        .method<&virtualPlayer::playAnimationJiaoShui>("playAnimationJiaoShui")
        .method<&virtualPlayer::playAnimationCaHui>("playAnimationCaHui")
        .method<&virtualPlayer::playAnimationChiDongXi>("playAnimationChiDongXi")
        .method<&virtualPlayer::getTargetGroundItemShadeName>("getTargetGroundItemShadeName")
        .method<&virtualPlayer::playAnimationHuXi>("playAnimationHuXi")
        .method<&virtualPlayer::playAnimationGaoXing>("playAnimationGaoXing")
        .method<&virtualPlayer::playAnimationGaoXing2>("playAnimationGaoXing2")
        .method<&virtualPlayer::playAnimationJiZhang>("playAnimationJiZhang")
        .method<&virtualPlayer::playAnimationCommonAction1>("playAnimationCommonAction1")
        .method<&virtualPlayer::playAnimationCommonAction2>("playAnimationCommonAction2")
        .method<&virtualPlayer::playAnimationCommonAction3>("playAnimationCommonAction3")
        .method<&virtualPlayer::playAnimationCommonAction4>("playAnimationCommonAction4")
        .method<&virtualPlayer::stopAnimationCommonActionCallBack>("stopAnimationCommonActionCallBack")
        .method<&virtualPlayer::playAnimationShengLi>("playAnimationShengLi")
        .method<&virtualPlayer::playAnimationShiBai>("playAnimationShiBai")
        .method<&virtualPlayer::playAnimationKaiMen>("playAnimationKaiMen")
        .method<&virtualPlayer::playAnimationDaKaiMianBan>("playAnimationDaKaiMianBan")
        .method<&virtualPlayer::storyPlayAnimation>("storyPlayAnimation")
        .method<&virtualPlayer::storyCallBackPlayerLogicFinish>("storyCallBackPlayerLogicFinish")
        .method<&virtualPlayer::onFrameEvent>("onFrameEvent")
        .method<&virtualPlayer::movementCallback>("movementCallback");
}

static void bindTapsAndBubbles(lua::Type<virtualPlayer>& type) {
    type.method<&virtualPlayer::isTouchOnPlayer>("isTouchOnPlayer")
        .method<&virtualPlayer::touchPlayer>("touchPlayer")
        .method<&virtualPlayer::unTouchPlayerCallBack>("unTouchPlayerCallBack")
        .method<&virtualPlayer::showXinQing>("showXinQing")
        .method<&virtualPlayer::showButton>("showButton")
        .method<&virtualPlayer::removeButton>("removeButton")
        .method<&virtualPlayer::showDialog>("showDialog")
        .method<&virtualPlayer::showMoneyAdd>("showMoneyAdd")
        .method<&virtualPlayer::showHeartAdd>("showHeartAdd")
        .method<&virtualPlayer::showItemsAdd>("showItemsAdd")
        .method<&virtualPlayer::resetPaoPaoPosition>("resetPaoPaoPosition")
        .method<&virtualPlayer::getTiledPointWithTouchPoint>("getTiledPointWithTouchPoint")
        .method<&virtualPlayer::collideRect>("collideRect")
        .method<&virtualPlayer::onEnter>("onEnter")
        .method<&virtualPlayer::onExit>("onExit");
}

static void bindFields(lua::Type<virtualPlayer>& type) {
    type.method<&virtualPlayer::getTitlePicture>("getTitlePicture")
        .method<[](virtualPlayer& avatar, int titleId) { avatar.setTitlePicture(titleId); }>("setTitlePicture")
        .method<[](virtualPlayer& avatar, Sprite* picture) { avatar.setTitlePicture(picture); }>("setTitlePicture")
        .property<&virtualPlayer::getNameLabel, &virtualPlayer::setNameLabel>("NameLabel")
        .property<&virtualPlayer::getName, &virtualPlayer::setName>("Name")
        .property<&virtualPlayer::getVipFlag, &virtualPlayer::setVipFlag>("VipFlag")
        .property<&virtualPlayer::getUserTitleID, &virtualPlayer::setUserTitleID>("UserTitleID")
        .property<&virtualPlayer::getBFlog, &virtualPlayer::setBFlog>("BFlog")
        .property<&virtualPlayer::getTouchButtonFlag, &virtualPlayer::setTouchButtonFlag>("TouchButtonFlag")
        .property<&virtualPlayer::getAsynAddCloth, &virtualPlayer::setAsynAddCloth>("AsynAddCloth")
        .property<&virtualPlayer::getSkeleton, &virtualPlayer::setSkeleton>("Skeleton")
        .property<&virtualPlayer::getSkeletonBack, &virtualPlayer::setSkeletonBack>("SkeletonBack")
        .property<&virtualPlayer::getTargetGroundItem, &virtualPlayer::setTargetGroundItem>("TargetGroundItem")
        .property<&virtualPlayer::getFinalRecordTiledPoint, &virtualPlayer::setFinalRecordTiledPoint>(
            "FinalRecordTiledPoint")
        .property<&virtualPlayer::getFurnitureShade, &virtualPlayer::setFurnitureShade>("FurnitureShade")
        .property<&virtualPlayer::getItemID302, &virtualPlayer::setItemID302>("ItemID302")
        .property<&virtualPlayer::getPlayerScale, &virtualPlayer::setPlayerScale>("PlayerScale")
        .property<&virtualPlayer::getCmdTiledPoint, &virtualPlayer::setCmdTiledPoint>("CmdTiledPoint")
        .property<&virtualPlayer::getZouLuTime, &virtualPlayer::setZouLuTime>("ZouLuTime")
        .property<&virtualPlayer::getZouLuZhengMian, &virtualPlayer::setZouLuZhengMian>("ZouLuZhengMian")
        .property<&virtualPlayer::getZoulubeimian, &virtualPlayer::setZoulubeimian>("Zoulubeimian")
        .property<&virtualPlayer::getNeedRefreshZOrder, &virtualPlayer::setNeedRefreshZOrder>("NeedRefreshZOrder")
        .property<&virtualPlayer::getDtFollow, &virtualPlayer::setDtFollow>("DtFollow")
        .property<&virtualPlayer::getFollowPlayer, &virtualPlayer::setFollowPlayer>("FollowPlayer")
        .property<&virtualPlayer::getFollowPlayerEndPoint, &virtualPlayer::setFollowPlayerEndPoint>(
            "FollowPlayerEndPoint");
}

BIND(avatar) {
    auto type = withTouchHandlers(module.type<virtualPlayer>("virtualPlayer", base<baseGroundItem>));
    type.constructor<>().function<&virtualPlayer::resetBone>("resetBone");
    bindIdentity(type);
    bindWalking(type);
    bindPoses(type);
    bindTapsAndBubbles(type);
    bindFields(type);
}
