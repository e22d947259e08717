#pragma once

#include "engine/scene/Layer.h"

class virtualHelloWorld;

// The controls over a home.
class uiLayer : public Layer {
public:
    static constexpr int kTag = 103;

    static uiLayer* create();
    void setRoomScene(virtualHelloWorld* room);
    void openGuangGuangLayer(Object* sender);  // homes to visit
    void backToMainScene(Object* sender);
    void recoverFurniturePlace();  // ends the editing of a piece
    int judgeCreateSelectFurnitureTable();
    void showButtonsHiddenByGuide();
    void refreshRoomName();
    void refreshRoomPopularity(bool showGuestBook);
    void saveFurnitureSuccess();
    void beginPlace();  // starts decorating
};
