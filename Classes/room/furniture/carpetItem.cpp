#include "Classes/room/furniture/carpetItem.h"

#include "Classes/room/DepthOrder.h"
#include "Classes/room/virtualHelloWorld.h"

namespace {

constexpr int kPriority = -2;

// These two only mark a place.
bool isUnseen(int itemId) { return itemId == 102'000 || itemId == 102'001; }

}  // namespace

void carpetItem::onEnter() {
    FloorPiece::onEnter();
    takeTouches(kPriority);
    createLook();
    standOnTile();
    if (isUnseen(getItemId()) && getPicture()) getPicture()->setVisible(false);
}

Rect carpetItem::collideRect() {
    const Size size = getPicture() ? getPicture()->getContentSize() * 0.25f : Size();
    return {toWorld(getAnchorInPoints()) - size.middle(), size};
}

bool carpetItem::canPlace(Point tile) {
    std::vector<placement::Occupant> others;
    for (const auto& other : childrenOf<baseGroundItem>(getParent()))
        if (other.get() != this) others.push_back({other->getFootprint()});
    return judgeCells(tile, {}, others);
}

bool carpetItem::ccTouchBegan(Touch* touch) {
    FloorPiece::ccTouchBegan(touch);
    if (!ccTouchBegin_1(touch)) return false;
    getTheGame()->beginEditing(this);
    reorderCarpetitems();
    return true;
}

void carpetItem::ccTouchMoved(Touch* touch) {
    FloorPiece::ccTouchMoved(touch);
    if (!isDraggedBy(touch)) return;
    setPosition(grid::pointOfTile(getTileDraggedTo(touch)));
    refreshMoveBtn();
}

void carpetItem::ccTouchEnded(Touch* touch) {
    FloorPiece::ccTouchEnded(touch);
    if (!isDraggedBy(touch)) return;
    const Point tile = getTileDraggedTo(touch);
    if (canPlace(tile)) acceptPlace(tile);
    setPosition(grid::pointOfTile(tile));
    refreshMoveBtn();
    getTheGame()->recoverAllItems(this);
    reorderCarpetitems();
}

void carpetItem::rotateSelectedCarpetItem() {
    turn();
    if (canPlace(getTileHere())) acceptPlace(getTileHere());
    refreshMoveBtn();
}

void carpetItem::refreshMoveBtn() {
    setInRangeGrideVisible(kFreeCell);
    FloorPiece::refreshMoveBtn();
}

void carpetItem::reorderCarpetitems() {
    if (getTheGame()) depth::sortWithDecorations(*getTheGame()->getGroundItemsArray());
}
