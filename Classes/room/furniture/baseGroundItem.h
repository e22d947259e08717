#pragma once

#include "Classes/room/RoomGrid.h"
#include "Classes/room/furniture/virtualFurniture.h"

// What stands or lies on the floor.
class baseGroundItem : public virtualFurniture {
    PROPERTY(int, LastOrientation)
    PROPERTY(bool, IsPlayer)
    PROPERTY(int, FaceNumber)      // 2: there is a picture of its back
    PROPERTY(int, NowOrientation)  // 0 to 3: even ones are mirrored, 2 and 3 show the back

public:
    static constexpr int kTaskBubbleTag = 3456, kButtonTag = 9991;

    static baseGroundItem* create() { return make<baseGroundItem>(); }
    explicit baseGroundItem(int itemId = 0) { setItemId(itemId); }

    Footprint getFootprint() const { return {getTiledPoint(), getTiledSize()}; }
    Point getTiledPointWithTouchPoint(Point point) override { return grid::tileAt(point); }
    Point getPositionWithTiledPoint(Point tile) override { return grid::pointOfTile(tile); }

    virtual Rect collideRect() { return {}; }  // in the world
    virtual void showTaskPao() {}
    virtual void deleteTaskPao() {}
    virtual void rotatePictureWithOrientation();

    // A square of cells, which serves every orientation.
    void createFurnitureGridPicture() override;
    void setInRangeGrideVisible(const std::string& picture) override;

protected:
    int getCellsPerSide() const;
};
