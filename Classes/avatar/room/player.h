#pragma once

#include "Classes/avatar/room/virtualPlayer.h"

// The player's avatar in homes and in the town.
class player : public virtualPlayer {
public:
    virtual void sendDigCMDToServerSuccess(int userId, int action, int reward, int pointType,
                                           const std::vector<int>& itemIds, const std::vector<int>& counts);
};
