#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

class Array;
class virtualPlayer;

// A room with its furniture and avatars; every kind of room derives from it.
class virtualHelloWorld : public Layer {
public:
    Array* getFurnitureItemDetailArray() const;
    Array* getOtherPlayerArr() const;
    Layer* getWallItemsLayer() const;
    Layer* getCarpetLayer() const;
    Layer* getGroundItemsLayer() const;
    virtualPlayer* getPlayer1() const;  // the player's own avatar
    virtualPlayer* getHouseKeeper() const;
    bool getModePlace() const;  // being decorated

    // Not while the room is being decorated.
    virtual void initNewPlayer(int userId, int x, int y, const std::vector<int>& clothUniqueIds,
                               const std::vector<int>& clothIds, const std::vector<int>& clothStates,
                               const std::string& name, int titleId, int vipLevel);
    virtual void deletePlayer(int userId);
};
