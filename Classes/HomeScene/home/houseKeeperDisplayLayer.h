#pragma once

#include "Classes/core/Whereabouts.h"
#include "Classes/ui/Popup.h"

// The card of a home's housekeeper.
class houseKeeperDisplayLayer : public Popup<houseKeeperDisplayLayer> {
public:
    static constexpr Place kPlace{.tag = kHousekeeperCardTag, .z = 200, .priority = -1024};

    static houseKeeperDisplayLayer* createHouseKeeperDisplayLayer(int userId);  // of the home's owner
    static houseKeeperDisplayLayer* getHouseKeeperDisplayLayer() { return find(); }
    static void destoryHouseKeeperDisplayLayer() { closeIfOpen(); }

    explicit houseKeeperDisplayLayer(int userId) : ownerUserId_(userId) {}
    bool init() override;

private:
    void BtnDetail();

    int ownerUserId_;
};
