#pragma once

#include <string>

#include "engine/scene/Layer.h"

struct HOMEINFO {
    int roomId = 0;
    std::string name;
    int password = 0;
    int popularity = 0;
    int scale = 0;
};

// The list of the rooms of a home.
class popupDooryardLayer : public Layer {
public:
    static constexpr int kTag = 119;

    static popupDooryardLayer* create();
    void addDooryardInfo(const HOMEINFO& room);
    void resetRoomName(int room, const std::string& name);
    void refreshView();
};
