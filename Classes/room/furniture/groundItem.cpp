#include "Classes/room/furniture/groundItem.h"

#include "Classes/core/MusicManager.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/ui/widgets/CCColorUtil.h"

namespace {

constexpr int kDecorationPriority = -4, kPriority = -3;

// The anchor with which something of this height is drawn above its position.
Point anchorRaisedBy(float lift, float height) { return {0.5f, lift != 0 && height > 0 ? -lift / height : 0}; }

}  // namespace

void groundItem::setItemType(int type) {
    itemType_ = type;
    setDecoItemArr(isDesk() ? Array::create() : nullptr);
}

std::vector<Ref<groundItem>> groundItem::getDecorations() const {
    return getDecoItemArr() ? getDecoItemArr()->all<groundItem>() : std::vector<Ref<groundItem>>();
}

void groundItem::onEnter() {
    FloorPiece::onEnter();
    takeTouches(isDecoration() ? kDecorationPriority : kPriority);
    createLook();
    setOnDesk();
    standOnTile();
    showFunctionButton();
}

Rect groundItem::collideRect() {
    const Sprite* picture = getPicture();
    if (!picture || !getTheGame()) return {};
    const Size size = getPictureSize() * getTheGame()->getZoom();
    const Point anchor(size.width * picture->getAnchor().x, size.height * picture->getAnchor().y);
    return {toWorld(getAnchorInPoints()) - anchor, size};
}

void groundItem::addGray() { CCColorUtil::addGray(getPicture()); }
void groundItem::removeGray() { CCColorUtil::removeGray(getPicture()); }

// ---- Desks

groundItem* groundItem::findDeskAt(Point tile) const {
    groundItem* last = nullptr;
    for (const auto& item : childrenOf<groundItem>(getParent()))
        if (item->isDesk() && item->getFootprint().contains(tile)) last = item;
    return last;
}

void groundItem::raiseBy(float height) { setFurnitureAnchorPos(anchorRaisedBy(height, getPictureSize().height)); }

void groundItem::setOnDesk() {
    groundItem* desk = isDecoration() ? findDesk() : nullptr;
    if (!desk) return;
    raiseBy(desk->getDeskHeight());
    setLastDesk(desk);
    setFurnitureUsed();
}

void groundItem::leaveDesk() {
    if (getLastDesk() && getLastDesk()->getDecoItemArr()) getLastDesk()->getDecoItemArr()->remove(this);
    setLastDesk(nullptr);
}

void groundItem::setFurnitureUsed() {
    if (!getTheGame()) return;
    Array* onDesk = getLastDesk() ? getLastDesk()->getDecoItemArr() : nullptr;
    Array* home = onDesk ? onDesk : getTheGame()->getGroundItemsArray();
    if (!home->contains(this)) home->add(this);
    if (onDesk) getTheGame()->forgetGroundItem(this);
}

void groundItem::setFurnitureUnUsed() {
    const KeepAlive alive(this);
    for (const auto& decoration : getDecorations()) {
        decoration->leaveDesk();
        decoration->setLastAnchorPoint(kOnFloor);
        decoration->setFurnitureUsed();
    }
    leaveDesk();
    if (getTheGame()) getTheGame()->forgetGroundItem(this);
    FloorPiece::setFurnitureUnUsed();
}

void groundItem::setDecoItemsPosWithDeskPos(Point tile) {
    const Point way = grid::pointOfTile(tile) - getPosition();
    for (const auto& decoration : getDecorations()) decoration->setPosition(decoration->getPosition() + way);
}

void groundItem::setDecoItemsTilePosWithDecoPos() {
    for (const auto& decoration : getDecorations()) decoration->acceptPlace(decoration->getTileHere());
}

// ---- Decorating

bool groundItem::canPlace(Point tile) {
    std::vector<placement::Occupant> others;
    for (const auto& other : childrenOf<baseGroundItem>(getParent())) {
        auto* piece = dynamic_cast<groundItem*>(other.get());
        if (piece == this || (piece && piece->getLastDesk() == this)) continue;  // what it carries comes along
        others.push_back({other->getFootprint(), piece ? piece->getItemType() : placement::kOrdinary});
    }
    if (!isDecoration()) return judgeCells(tile, {itemType_}, others);

    const groundItem* desk = findDeskAt(tile);
    const float height = desk ? desk->getDeskHeight() : 0;
    raiseBy(height);
    if (getGridArray())
        for (const auto& cell : getGridArray()->all<Node>())
            cell->setAnchor(anchorRaisedBy(height, cell->getContentSize().height));
    const Footprint top = desk ? desk->getFootprint() : Footprint();
    return judgeCells(tile, {itemType_, desk ? &top : nullptr}, others);
}

void groundItem::moveTo(Point tile) {
    setDecoItemsPosWithDeskPos(tile);
    setPosition(grid::pointOfTile(tile));
}

// Where it is drawn; what it carries is recorded with it.
void groundItem::settleOn(Point tile) {
    if (!canPlace(tile)) return;
    acceptPlace(tile);
    setDecoItemsTilePosWithDecoPos();
    if (!isDecoration()) return;
    const KeepAlive alive(this);
    leaveDesk();
    setLastDesk(findDesk());
    setFurnitureUsed();
}

bool groundItem::ccTouchBegan(Touch* touch) {
    FloorPiece::ccTouchBegan(touch);
    if (!ccTouchBegin_1(touch)) return false;
    getTheGame()->beginEditing(this);
    if (!wasNeverPlaced()) moveTo(getLastTiledPoint());
    setInRangeGrideVisible(kFreeCell);
    refreshMoveBtn();
    getTheGame()->bubbleSort();
    return true;
}

void groundItem::ccTouchMoved(Touch* touch) {
    FloorPiece::ccTouchMoved(touch);
    if (!isDraggedBy(touch)) return;
    moveTo(getTileDraggedTo(touch));
    setInRangeGrideVisible(kFreeCell);
    refreshMoveBtn();
}

void groundItem::ccTouchEnded(Touch* touch) {
    FloorPiece::ccTouchEnded(touch);
    if (!isDraggedBy(touch)) return;
    const Point tile = getTileDraggedTo(touch);
    moveTo(tile);
    settleOn(tile);
    getTheGame()->recoverAllItems(this);
    refreshMoveBtn();
    getTheGame()->bubbleSort();
    MusicManager::getInstance()->playMusic("home_furnitureSet.mp3", MUSICTYPE_VOICE, false);
}

void groundItem::rotateSelectedGroundItem() {
    const Point tile = getTileHere();
    for (const auto& decoration : getDecorations()) {
        decoration->turn();
        const Point behind = tile - decoration->getTileHere();
        decoration->setPosition(grid::pointOfTile(tile - Point(behind.y, behind.x)));
    }
    turn();
    settleOn(tile);
    setInRangeGrideVisible(kFreeCell);
    refreshMoveBtn();
}

void groundItem::recordData() {
    FloorPiece::recordData();
    setLastAnchorPoint(getAnchor());
}

void groundItem::recoverWithLastInfo() {
    if (isDecoration() && getParent()) {
        setFurnitureAnchorPos(getLastAnchorPoint());
        setFurnitureUsed();
    }
    if (isLifted())
        for (const auto& decoration : getDecorations()) decoration->recoverWithLastInfo();
    FloorPiece::recoverWithLastInfo();
}
