#pragma once

#include <string>

#include "Classes/core/Whereabouts.h"
#include "Classes/room/RoomLinks.h"
#include "Classes/room/RoomStage.h"
#include "engine/scene/Layer.h"

class Scene;
class virtualHelloWorld;
class virtualPlayer;
struct RoomParts;

// The root of every room scene but the story's: loads and builds the room, and is moved and zoomed as its camera.
//
// A visit: scene(), entering (the kind of room asks for what it needs), initData() once that is there, the loading
// screen, initDataAfterLoading(), the opening move, startAnimation(). Until then it takes no touches.
class EXTestZoomControllerLayer : public Layer {
public:
    static constexpr int kSceneTag = kRoomSceneTag, kTag = room_stage::kRootTag;
    static constexpr int kRoomTag = room_stage::kRoomTag;
    static constexpr int kThenVisitHomes = 4;  // as the callback index

    // The server is asked; its reply makes the place and builds the scene.
    static void enterRoom(int owner, int room, int password = 0);
    static void enterTingYuan(int userId);
    static void enterPublicScene(int map);
    // At once.
    static void enterNPCRoom();
    static void enterAreanRoom();
    static void showScene();  // of the world that MyTools describes

    static Scene* scene();
    static EXTestZoomControllerLayer* create() { return make<EXTestZoomControllerLayer>(); }
    ~EXTestZoomControllerLayer() override;

    // What the next home does when it has opened.
    static int getCallBackIndex() { return callBackIndex_; }
    static void setCallBackIndex(int index) { callBackIndex_ = index; }
    void operatorCallBack();

    int getWorldType() const { return worldType_; }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void getRoomUserData();   // and whatever else its kind of room needs
    void initData(int room);  // only the first call counts
    void initDataAfterLoading();
    void startAnimation(Node* node);
    void beginVisit();  // to where the server has the player now; sendLeaveRoomMessage() ends it
    void sendLeaveRoomMessage();
    void addTouchShieldLayer();
    void removeTouchShieldLayer() { removeChildByTag(room_stage::kShieldTag); }

    // ---- Camera. With a duration it glides there first.
    void cameraFollowTargetNPC(virtualPlayer* target, float duration, float rate);
    void cameraStopFollowTargetNPC();
    void cameraFollowTargetPoint(Point tile, float duration, float rate);
    void update(float seconds) override;  // follows the target's feet…
    void update2(float seconds);          // … and its body, after a glide
    void startUpdate(float seconds);

private:
    const RoomParts& kind() const;
    void open(Node* controller, const virtualHelloWorld* room);
    void lookAt(Point inRoom);
    void glideTo(Point inRoom, float duration, float rate);

    inline static int callBackIndex_ = 0;

    int worldType_ = 0;
    int visit_ = 0;
    bool loadingBegun_ = false;
    InRoom<virtualPlayer> followed_;
};
