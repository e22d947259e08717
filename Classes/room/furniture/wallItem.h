#pragma once

#include "Classes/room/RoomGrid.h"
#include "Classes/room/furniture/virtualFurniture.h"

class Armature;
enum class MovementEvent;

enum wallItem_function_type { wallItem_function_no = 0, wallItem_function_door = 1 };

// A window, a picture or a door. Its picture is drawn for the left wall, and mirrored on the right one.
class wallItem : public virtualFurniture {
    PROPERTY(wallItem_function_type, IsFunction)

public:
    static constexpr const char* kFreeCell = "ui/homeUI/homeUI_wallGreen.png";

    // The item id of a wall item stays 0.
    static wallItem* create(const std::string& pictureFile, int /*itemId*/) { return make<wallItem>(pictureFile); }
    explicit wallItem(const std::string& pictureFile = {}) { setPszFileName(pictureFile); }

    void onEnter() override;

    Point getTiledPointWithTouchPoint(Point point) override;
    Point getPositionWithTiledPoint(Point tile) override;
    Point getTilePosWithCurrentPos() override;
    void setFurniturePosWithTilePos(Point tile) override;

    // --- Decorating
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool canPlace(Point tile) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }
    void recordData() override;
    void recoverWithLastInfo() override;
    void refreshMoveBtn() override;
    void createFurnitureGridPicture() override;                        // a set of cells for each wall
    void setInRangeGrideVisible(const std::string& ignored) override;  // always green

    // --- Doors
    bool checkFunction();  // after a tap in the room; true: no other item need be asked
    void showKaiMen();     // opens, and leaves the room
    void kaimenCallback(Armature* armature, MovementEvent event, const std::string& movement);
    static void KaiMenFunction();

private:
    Point getTileAt(Point place);
    Point getTileDraggedTo(const Touch* touch) { return getTileAt(getPlaceDraggedTo(touch)); }

    bool tapped_ = false;  // the last touch began on it
    Weak<Armature> opening_;
};
