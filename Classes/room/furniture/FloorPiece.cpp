#include "Classes/room/furniture/FloorPiece.h"

#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/room/furniture/moveBtn.h"
#include "Classes/room/virtualHelloWorld.h"

FloorPiece::FloorPiece(const std::string& pictureFile, int itemId) : baseGroundItem(itemId) {
    setPszFileName(pictureFile);
}

void FloorPiece::createLook() {
    createFurniturePicture();
    setGridFileName(kFreeCell);
    createFurnitureGridPicture();
    setFurnitureAnchorPos(kOnFloor);
}

void FloorPiece::standOnTile() {
    rotatePictureWithOrientation();
    setPosition(grid::pointOfTile(getTiledPoint()));
    setStartPoint(getPosition());
    recordData();
}

Point FloorPiece::getTileDraggedTo(const Touch* touch) const {
    // Rounded: unmoved, it is on the very edge of its tile, and a tap must not push it over.
    const Point place = getPlaceDraggedTo(touch);
    return grid::tileUnder({std::round(place.x), std::round(place.y)});
}

void FloorPiece::turn() {
    setNowOrientation((getNowOrientation() + 1) % 4);
    rotatePictureWithOrientation();
    setTiledSize({getTiledSize().y, getTiledSize().x});
}

bool FloorPiece::judgeCells(Point tile, placement::Piece piece, std::span<const placement::Occupant> others) {
    using placement::Verdict;
    bool allowed = true;
    for (int i = 0; static_cast<float>(i) < getTiledSize().x; ++i) {
        for (int j = 0; static_cast<float>(j) < getTiledSize().y; ++j) {
            const Point covered = tile - Point(static_cast<float>(i), static_cast<float>(j));
            const Verdict verdict = placement::judgeFloorTile(covered, piece, others, grid::roomSize());
            paintCell(i * getCellsPerSide() + j, verdict == Verdict::Refused  ? "ui/homeUI/homeUI_deskRed.png"
                                                 : verdict == Verdict::OnDesk ? "ui/homeUI/homeUI_deskBlue.png"
                                                                              : kFreeCell);
            allowed &= verdict != Verdict::Refused;
        }
    }
    return allowed;
}

void FloorPiece::acceptPlace(Point tile) {
    setTiledPoint(tile);
    recordData();
    fixFurnitureDataWithCurSatate();
}

void FloorPiece::recordData() {
    setLastTiledPoint(getTiledPoint());
    setLastTiledSize(getTiledSize());
    setLastOrientation(getNowOrientation());
}

void FloorPiece::fixFurnitureDataWithCurSatate() {
    auto* record = findRecord();
    if (!record) return;
    record->tiledPoint = getLastTiledPoint();
    record->tiledSize = getLastTiledSize();
    record->nowOrientation = getLastOrientation();
}

void FloorPiece::recoverWithLastInfo() {
    setPosition(grid::pointOfTile(getLastTiledPoint()));
    setNowOrientation(getLastOrientation());
    rotatePictureWithOrientation();
    setTiledSize(getLastTiledSize());
    setFurnitureOpacity(255);
    setGridePictureVisible(false);
}

void FloorPiece::refreshMoveBtn() {
    const Footprint here{getTileHere(), getTiledSize()};
    const bool allowed = canPlace(here.tile);
    const Point behind = grid::pointOfTile(here.backCorner()) + Point(0, 16 + moveBtnOffset);
    if (getTheGame()) getTheGame()->showOperatorPanel(getPosition().middle(behind), allowed);
}

void FloorPiece::showTaskPao() {
    if (getChildByTag(kTaskBubbleTag)) return;
    auto* frame = Sprite::create();
    frame->setPicture("picture/story/frame_k.png");
    frame->setPosition(kBubblePlace);
    frame->setScale(0.7f);
    addChild(frame, kBubbleZ, kTaskBubbleTag);

    auto* mark = Sprite::create();
    mark->setPicture("picture/story/jingya_pao.png");
    mark->setPosition(frame->getContentSize().middle());
    mark->setScale(0.85f);
    frame->addChild(mark);
}
