#pragma once

#include <string>

#include "Classes/core/Whereabouts.h"
#include "engine/scene/Layer.h"

class Scene;

// The root of every room scene: moves and zooms the room inside it.
class EXTestZoomControllerLayer : public Layer {
public:
    static constexpr int kSceneTag = kRoomSceneTag, kTag = 101, kRoomTag = 102;

    static Scene* scene();
    // What the next room finds out about the way into it.
    static int getCallBackIndex() { return callBackIndex_; }
    static void setCallBackIndex(int index) { callBackIndex_ = index; }

    // The server is asked; its reply builds the scene.
    static void enterRoom(int owner, int room, const std::string& name, int entry, int further, int password);
    static void enterTingYuan(int userId);
    static void enterPublicScene(int map);
    static void enterNPCRoom(int npcId);

    void initData(int room);
    void popupGiveSomeFurnitureTip();  // offers furniture to begin with

private:
    inline static int callBackIndex_ = 0;
};
