#pragma once

#include "engine/scene/Layer.h"

// The controls over a home.
class uiLayer : public Layer {
public:
    static constexpr int kTag = 103;

    void refreshRoomName();
    void refreshRoomPopularity(bool showGuestBook);
    void saveFurnitureSuccess();
    void beginPlace();  // starts decorating
};
