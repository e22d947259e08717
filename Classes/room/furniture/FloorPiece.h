#pragma once

#include "Classes/room/Placement.h"
#include "Classes/room/furniture/baseGroundItem.h"

// What floor furniture and carpets have in common: being placed, turned and recorded.
class FloorPiece : public baseGroundItem {
public:
    static constexpr const char* kFreeCell = "ui/homeUI/homeUI_deskGreen.png";
    static constexpr Point kOnFloor{0.5f, 0};  // as an anchor

    FloorPiece(const std::string& pictureFile, int itemId);

    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }
    void recordData() override;
    void recoverWithLastInfo() override;
    void fixFurnitureDataWithCurSatate() override;
    void refreshMoveBtn() override;

    void showTaskPao() override;
    void deleteTaskPao() override { removeChildByTag(kTaskBubbleTag); }

protected:
    static constexpr Point kBubblePlace{0, 150};
    static constexpr int kBubbleZ = 100;

    void createLook();   // picture and cells
    void standOnTile();  // … and records that as accepted
    Point getTileHere() const { return grid::tileUnder(getPosition()); }
    Point getTileDraggedTo(const Touch* touch) const;
    void turn();
    void acceptPlace(Point tile);
    bool judgeCells(Point tile, placement::Piece piece, std::span<const placement::Occupant> others);
};
