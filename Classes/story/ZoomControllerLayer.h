#pragma once

#include <string_view>

#include "Classes/core/Whereabouts.h"
#include "Classes/room/RoomLinks.h"
#include "engine/scene/Layer.h"

class HelloWorld_new;
class Scene;
class ZoomController;
class virtualPlayer;

// The root of the story world: it holds the room and is moved by the camera. Beside it on the scene lies the display,
// uiLayer_new, and on that the story player while a task is told.
//
// The scripts take part: they call initData() once the scene runs, make the room in "helloworldCreate", and open the
// story player in "LuaCreateStoryLayer".
class ZoomControllerLayer : public Layer {
public:
    static constexpr int kSceneTag = kRoomSceneTag, kBannerTag = 16505;
    enum EnterType { kPlain = 0, kStoryAtOnce = 1, kAfterMission = 2 };

    // At the position that MyTools holds: newRoomWorld and newRoomMission. Not without a fittingRoomWorld.
    static void enterMissionRoom(int enterType, bool needLoading);
    static Scene* scene(int enterType, bool needLoading);
    static ZoomControllerLayer* create() { return make<ZoomControllerLayer>(); }
    static ZoomControllerLayer* running();  // null in any other scene
    static HelloWorld_new* runningRoom();

    bool init() override;
    void onEnter() override;
    void onExit() override;

    // ---- Building, in this order
    static void addTouchShieldLayer(Node* parent);
    void initData(int roomId);
    void initDataAfterLoading();
    void startAnimation(Node* controller);
    static void removeTouchShieldLayer();
    void canRemove();  // the chapter's banner

    // ---- Tasks
    void startTaskFrame(Node* controller);  // the player has reached the task's target
    void changeBackToStory();               // … or passed its mission
    void backToZoomLayer();                 // a fresh display, without a story player
    void returnToWorld();                   // the same, and the camera is let go
    void storyNextStep();
    void storyNextStepAfter(float seconds);
    static void giveSomeClothes(Object* sender = nullptr);  // only shows them

    // ---- Camera
    void cameraFollowTargetNPC(virtualPlayer* avatar);  // unless it is off the floor
    void cameraStopFollowTargetNPC();
    void cameraToTarget(Point tile, float duration, float rate);
    void cameraFollowTargetPoint(Point tile, float duration, float rate);  // the story goes on when it is there
    void update(float seconds) override;

private:
    ZoomController* addController();
    void showBanner();
    void handOverToScripts(int storyType);

    int enterType = kPlain;
    bool needLoading = false;
    InRoom<virtualPlayer> targetNPC;
};

// Tells the analytics of a step on the way through the story; the novice world counts as mission 0-0.
void reportStoryMission(std::string_view pattern);
