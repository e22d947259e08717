#include "Classes/room/furniture/carpetItem.h"
#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/furniture/wallItem.h"
#include "engine/script/Binder.h"
#include "engine/script/TouchHandlers.h"

namespace {

// Objects find what their bases bind, but the table of a class does not: groundItem.onEnter(item).
template <class T>
lua::Type<T> onTheGrid(lua::Type<T> type) {
    return type.template constructor<>()
        .template method<&T::init>("init")
        .template method<&T::onEnter>("onEnter")
        .template method<&T::onExit>("onExit")
        .template method<&T::getTiledPointWithTouchPoint>("getTiledPointWithTouchPoint")
        .template method<&T::getPositionWithTiledPoint>("getPositionWithTiledPoint")
        .template method<&T::setFurniturePosWithTilePos>("setFurniturePosWithTilePos");
}

template <class T>
lua::Type<T> movable(lua::Type<T> type) {
    return withTouchHandlers(onTheGrid(type))
        .template method<&T::recordData>("recordData")
        .template method<&T::recoverWithLastInfo>("recoverWithLastInfo")
        .template method<&T::fixFurnitureDataWithCurSatate>("fixFurnitureDataWithCurSatate")
        .template method<&T::refreshMoveBtn>("refreshMoveBtn")
        .template method<&T::setFurnitureUnUsed>("setFurnitureUnUsed")
        .template method<&T::getTilePosWithCurrentPos>("getTilePosWithCurrentPos");
}

template <class T>
lua::Type<T> onTheFloor(lua::Type<T> type) {
    return type.template function<&T::create>("create")
        .template method<&T::collideRect>("collideRect")
        .template method<&T::showTaskPao>("showTaskPao")
        .template method<&T::deleteTaskPao>("deleteTaskPao");
}

}  // namespace

BIND(room) {
    movable(module.type<virtualFurniture>("virtualFurniture", base<Sprite>))
        .method<&virtualFurniture::canTouch>("canTouch")
        .method<&virtualFurniture::setFurnitureOpacity>("setFurnitureOpacity")
        .method<&virtualFurniture::setFurnitureAnchorPos>("setFurnitureAnchorPos")
        .property<&virtualFurniture::getIgnoreAlphaCheck, &virtualFurniture::setIgnoreAlphaCheck>("IgnoreAlphaCheck")
        .property<&virtualFurniture::getPicture, &virtualFurniture::setPicture>("Picture")
        .property<&virtualFurniture::getGridArray, &virtualFurniture::setGridArray>("GridArray")
        .property<&virtualFurniture::getPszFileName, &virtualFurniture::setPszFileName>("PszFileName")
        .property<&virtualFurniture::getGridFileName, &virtualFurniture::setGridFileName>("GridFileName")
        .property<&virtualFurniture::getTiledPoint, &virtualFurniture::setTiledPoint>("TiledPoint")
        .property<&virtualFurniture::getTiledSize, &virtualFurniture::setTiledSize>("TiledSize")
        .property<&virtualFurniture::getUniqueID, &virtualFurniture::setUniqueID>("UniqueID")
        .property<&virtualFurniture::getItemId, &virtualFurniture::setItemId>("ItemId")
        .property<&virtualFurniture::getStartPoint, &virtualFurniture::setStartPoint>("StartPoint")
        .property<&virtualFurniture::getLastTiledPoint, &virtualFurniture::setLastTiledPoint>("LastTiledPoint")
        .property<&virtualFurniture::getLastTiledSize, &virtualFurniture::setLastTiledSize>("LastTiledSize")
        .property<&virtualFurniture::getLastAnchorPoint, &virtualFurniture::setLastAnchorPoint>("LastAnchorPoint");

    onTheFloor(onTheGrid(module.type<baseGroundItem>("baseGroundItem", base<virtualFurniture>)))
        .method<&baseGroundItem::rotatePictureWithOrientation>("rotatePictureWithOrientation")
        .method<&baseGroundItem::createFurnitureGridPicture>("createFurnitureGridPicture")
        .method<&baseGroundItem::setInRangeGrideVisible>("setInRangeGrideVisible")
        .property<&baseGroundItem::getIsPlayer, &baseGroundItem::setIsPlayer>("IsPlayer")
        .property<&baseGroundItem::getLastOrientation, &baseGroundItem::setLastOrientation>("LastOrientation")
        .property<&baseGroundItem::getFaceNumber, &baseGroundItem::setFaceNumber>("FaceNumber")
        .property<&baseGroundItem::getNowOrientation, &baseGroundItem::setNowOrientation>("NowOrientation")
        .constructor<int>();
    onTheFloor(movable(module.type<groundItem>("groundItem", base<baseGroundItem>)))
        .method<&groundItem::canPlace>("canPlace")
        .method<&groundItem::setFurnitureUsed>("setFurnitureUsed")
        .method<&groundItem::findDesk>("findDesk")
        .method<&groundItem::setOnDesk>("setOnDesk")
        .method<&groundItem::setDecoItemsPosWithDeskPos>("setDecoItemsPosWithDeskPos")
        .method<&groundItem::setDecoItemsTilePosWithDecoPos>("setDecoItemsTilePosWithDecoPos")
        .method<&groundItem::rotateSelectedGroundItem>("rotateSelectedGroundItem")
        .method<&groundItem::showFunctionButton>("showFunctionButton")
        .method<&groundItem::buttonFunction>("buttonFunction")
        .method<&groundItem::addButton>("addButton")
        .method<&groundItem::removeButton>("removeButton")
        .method<&groundItem::buttonInteraction>("buttonInteraction")
        .method<&groundItem::addGray>("addGray")
        .method<&groundItem::removeGray>("removeGray")
        .property<&groundItem::getItemType, &groundItem::setItemType>("ItemType");
    onTheFloor(movable(module.type<carpetItem>("carpetItem", base<baseGroundItem>)))
        .method<&carpetItem::canPlace>("canPlace")
        .method<&carpetItem::reorderCarpetitems>("reorderCarpetitems")
        .method<&carpetItem::rotateSelectedCarpetItem>("rotateSelectedCarpetItem");
    movable(module.type<wallItem>("wallItem", base<virtualFurniture>))
        .function<&wallItem::create>("create")
        .method<&wallItem::canPlace>("canPlace")
        .method<&wallItem::createFurnitureGridPicture>("createFurnitureGridPicture")
        .method<&wallItem::setInRangeGrideVisible>("setInRangeGrideVisible")
        .method<&wallItem::checkFunction>("checkFunction");
    module.constant("wallItem_function_no", wallItem_function_no)
        .constant("wallItem_function_door", wallItem_function_door);
}
