#pragma once

#include <string>

#include "Classes/core/Property.h"
#include "Classes/room/RoomLinks.h"
#include "engine/base/Values.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"

class furnitureItemDetail;
class virtualHelloWorld;
class virtualLuaFuncManager;

// Whatever is on a room's grid: furniture and avatars. It has no size itself; its picture is a child.
//
// While the room is decorated one piece at a time is lifted. The "Last" fields hold its last accepted placement.
class virtualFurniture : public Sprite, public TouchDelegate {
    PROPERTY(bool, IgnoreAlphaCheck)  // set: no touch on the picture lifts it
    LINK_PROPERTY(Weak, Sprite, Picture)
    LINK_PROPERTY(Ref, Array, GridArray)  // the cells that show whether a place is allowed
    PROPERTY(std::string, PszFileName)
    PROPERTY(std::string, GridFileName)
    PROPERTY(Point, TiledPoint)
    PROPERTY(Point, TiledSize)
    PROPERTY(int, UniqueID)
    PROPERTY(int, ItemId)
    PROPERTY(Point, StartPoint)  // where the finger holds it, from its position
    PROPERTY(Point, LastTiledPoint)
    PROPERTY(Point, LastTiledSize)
    PROPERTY(Point, LastAnchorPoint)

public:
    static constexpr Point kNeverPlaced{-1000, -1000};  // as LastTiledPoint
    static constexpr int kLiftedOpacity = 150;

    virtualHelloWorld* getTheGame() const { return room_; }  // known from entering the scene on
    void setTheGame(virtualHelloWorld* room);
    virtualLuaFuncManager* getLuaFuncManager() const { return luaFunctions_; }
    void setLuaFuncManager(virtualLuaFuncManager* manager);

    void onEnter() override;
    void onExit() override;

    // These announce the touch: "FURNITURE_TOUCH_BEGAN", "…_MOVED" and "…_ENDED", with "UNIQUE ID/ITEM ID".
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    virtual bool ccTouchBegin_1(Touch* touch);  // lifts it, if it may be touched and the touch is on it
    virtual bool canTouch();
    void hold(Touch* touch);  // of several fingers on it, the last one moves it
    bool isHeldBy(const Touch* touch) const { return touch == finger_; }
    void letGo();                                    // the finger turns out to zoom
    bool isUndecided() const { return undecided_; }  // just picked up; a second finger would put it back and zoom

    virtual bool touchInPicture(Point fromAnchor);  // in the picture's rectangle
    virtual bool touchOnFurniture(Point world);     // on a pixel that can be seen

    // --- Decorating
    bool isLifted() const { return getOpacity() != 255; }
    bool wasNeverPlaced() const { return getLastTiledPoint() == kNeverPlaced; }
    void lift();  // translucent, above all others of its layer
    static int orderOfLifted();
    virtual bool canPlace(Point /*tile*/) { return true; }  // also colours the cells
    virtual void recordData() {}
    virtual void recoverWithLastInfo() {}
    virtual void fixFurnitureDataWithCurSatate() {}  // writes the accepted placement into the room's record
    virtual void refreshMoveBtn() {}                 // brings the room's control panel to it
    virtual void setFurnitureUnUsed();               // back to storage

    // --- Its grid
    virtual void setFurniturePosWithTilePos(Point /*tile*/) {}
    virtual Point getTilePosWithCurrentPos() { return {}; }
    virtual Point getTiledPointWithTouchPoint(Point /*point*/) { return {}; }
    virtual Point getPositionWithTiledPoint(Point /*tile*/) { return {}; }

    // --- Its look
    virtual void createFurniturePicture();
    virtual void setFurnitureOpacity(float opacity);
    virtual void setFurnitureAnchorPos(Point anchor);
    virtual void createFurnitureGridPicture() {}
    virtual void setGridePictureVisible(bool visible);
    virtual void setInRangeGrideVisible(const std::string& /*picture*/) {}

protected:
    void takeTouches(int priority);  // until it leaves the scene
    bool isDraggedBy(const Touch* touch) { return isHeldBy(touch) && isLifted() && canTouch(); }
    Point getPlaceDraggedTo(const Touch* touch) const;  // a tap that rolls moves nothing
    bool isHit(const Touch* touch);
    Size getPictureSize() const;  // as it is drawn
    void setMirrored(bool mirrored);
    Sprite* addCell(const std::string& picture, Point anchor, Point position);
    void paintCell(int index, const std::string& picture);
    furnitureItemDetail* findRecord() const;

private:
    void announceTouch(const char* event) const;
    void keep(const Touch* touch);  // the room hears no more of it

    Weak<virtualHelloWorld> room_;
    Ref<virtualLuaFuncManager> luaFunctions_;
    Weak<Touch> finger_;
    bool undecided_ = false;
};
