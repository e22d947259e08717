#pragma once

#include "Classes/room/furniture/FloorPiece.h"

// Lies under the furniture, but never on another carpet.
class carpetItem : public FloorPiece {
public:
    static carpetItem* create(const std::string& pictureFile, int itemId) {
        return make<carpetItem>(pictureFile, itemId);
    }
    explicit carpetItem(const std::string& pictureFile = {}, int itemId = 0) : FloorPiece(pictureFile, itemId) {}

    void onEnter() override;
    Rect collideRect() override;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    bool canPlace(Point tile) override;
    void refreshMoveBtn() override;
    virtual void reorderCarpetitems();  // sorts the room's floor furniture; z orders stay
    virtual void rotateSelectedCarpetItem();
};
