#pragma once

#include "engine/scene/Layer.h"

class virtualHelloWorld;
class Label;
class commonTopLayer;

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
    void showChatBtn(bool shown);
    void showChatRedSprite(bool shown);
    void beginPlace();                   // starts decorating
    void addPopularity(Object* sender);  // gives the visited home a like
    commonTopLayer* getTopBar() const { return topBar_; }

    // In the town, where it counts the treasures that are still buried.
    int treasuresLeft = 0;
    Weak<Label> treasuresLeftLabel;

private:
    Weak<commonTopLayer> topBar_;
};
