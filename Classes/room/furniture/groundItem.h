#pragma once

#include <vector>

#include "Classes/room/furniture/FloorPiece.h"

class MenuItem;

// Furniture on the floor, with the places where avatars use it. A decoration is in its desk's DecoItemArr while it
// stands on one, and in the room's GroundItemsArray otherwise.
class groundItem : public FloorPiece {
    PROPERTY(int, InteractionType)
    PROPERTY(std::vector<Point>, InteractionPositions)  // as in its record; two for each seat to sit on
    LINK_PROPERTY(Ref, Array, DecoItemArr)              // null unless it is a desk
    PROPERTY(float, DeskHeight)
    LINK_PROPERTY(InRoom, groundItem, LastDesk)  // the one that a decoration stands on

public:
    // Interaction types. Up to kLastAction an avatar acts; from kFirstFunction on the piece itself does something.
    enum { kSit = 1, kSleep, kBathe, kWater, kDust, kEat, kLastAction = 8, kFirstFunction = 1001 };
    static constexpr int kFunctionButtonTag = 9992;

    static groundItem* create(const std::string& pictureFile, int itemId) {
        return make<groundItem>(pictureFile, itemId);
    }
    explicit groundItem(const std::string& pictureFile = {}, int itemId = 0) : FloorPiece(pictureFile, itemId) {}

    int getItemType() const { return itemType_; }  // placement::ItemType
    void setItemType(int type);
    bool isDesk() const { return itemType_ == placement::kDesk; }
    bool isDecoration() const { return itemType_ == placement::kDecoration; }
    bool offersAction() const { return getInteractionType() >= kSit && getInteractionType() <= kLastAction; }
    std::vector<Ref<groundItem>> getDecorations() const;  // what stands on it

    void onEnter() override;
    Rect collideRect() override;
    void addGray();
    void removeGray();

    // --- Decorating
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void rotateSelectedGroundItem();
    bool canPlace(Point tile) override;
    void recordData() override;
    void recoverWithLastInfo() override;
    virtual void setFurnitureUsed();  // enters it in the array where it belongs
    void setFurnitureUnUsed() override;

    groundItem* findDesk() const { return findDeskAt(getTiledPoint()); }
    void setOnDesk();
    void setDecoItemsPosWithDeskPos(Point tile);  // before the desk itself moves there
    void setDecoItemsTilePosWithDecoPos();

    // --- Bubbles
    void addButton();  // invites the player to use it
    void removeButton() { removeChildByTag(kButtonTag); }
    bool hasButton() const { return getChildByTag(kButtonTag); }
    void buttonInteraction(Object* sender);
    void showFunctionButton();
    void buttonFunction(Object* sender);

private:
    groundItem* findDeskAt(Point tile) const;
    void raiseBy(float height);
    void moveTo(Point tile);
    void settleOn(Point tile);
    void leaveDesk();
    MenuItem* addBubble(int tag, const char* icon, const Method<Node*>& tapped);

    int itemType_ = placement::kOrdinary;
};
