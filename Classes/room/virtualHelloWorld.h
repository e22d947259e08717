#pragma once

#include <string>
#include <vector>

#include "engine/base/Values.h"
#include "engine/scene/Layer.h"

class virtualPlayer;

// A room with its furniture and avatars; every kind of room derives from it.
class virtualHelloWorld : public Layer {
public:
    Array* getFurnitureItemDetailArray() const { return furnitureItemDetails_; }
    Array* getOtherPlayerArr() const { return otherPlayers_; }
    // The drawn furniture; avatars stand among the ground items.
    Layer* getWallItemsLayer() const { return wallItems_; }
    Layer* getCarpetLayer() const { return carpets_; }
    Layer* getGroundItemsLayer() const { return groundItems_; }
    virtualPlayer* getPlayer1() const { return player1_; }  // the player's own avatar
    virtualPlayer* getHouseKeeper() const { return houseKeeper_; }
    bool getModePlace() const { return modePlace_; }  // being decorated

    // Not while the room is being decorated.
    virtual void initNewPlayer(int userId, int x, int y, const std::vector<int>& clothUniqueIds,
                               const std::vector<int>& clothIds, const std::vector<int>& clothStates,
                               const std::string& name, int titleId, int vipLevel);
    virtual void deletePlayer(int userId);

protected:
    Ref<Array> furnitureItemDetails_ = Array::create();
    Ref<Array> otherPlayers_ = Array::create();
    Weak<Layer> wallItems_, carpets_, groundItems_;
    Weak<virtualPlayer> player1_, houseKeeper_;
    bool modePlace_ = false;
};
