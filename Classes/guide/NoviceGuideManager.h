#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"
#include "Classes/core/Whereabouts.h"
#include "engine/base/Method.h"

class Node;
class NoviceGuideLayer;

// The tour of the first play, and the short guides that explain a feature. It offers the steps and keeps the progress
// on the server; the scripts do the leading. One guide at a time lies over the running scene.
class NoviceGuideManager : public Object, public CSingleton<NoviceGuideManager> {
    PROPERTY(double, SmallCheckPoint)  // the step of the newest step guide, also when that has gone

public:
    static constexpr int kOverlayTag = kGuideOverlayTag;
    static constexpr int kFinished = 12;            // the main checkpoint after the tour
    static constexpr int kFirstModel = 80'000'002;  // a feature guide's key, and its id in the table: this + its model
    static constexpr int kHomeModel = 12;

    // ---- Progress
    int getLocalCheckPoint() const;
    void getCheckPoint();  // asks the server
    void setCheckPoint(int checkPoint);
    void setCheckPointSuccess(int checkPoint);  // moves the player to where the tour goes on
    void getAllModelCheckPoint();
    void setModelCheckPoint(int model);                             // done
    int getLocalModelCheckPoint(int /*model*/) const { return 1; }  // done: the scripts bring guides of their own
    void getMissionData();

    // ---- Guides. Those of a model wait for the end of the tour.
    void createLayer(double step, float radius, float x, float y, bool withoutHand);
    void createLongTouchLayer(double step, float radius, float x, float y);
    void createModelLayer(double model, const Method<Object*>& closed, bool force);
    void createModelForceLayer(double model, float radius, float x, float y);
    void createModelForceDragLayer(double model, float radius, float x, float y, float toX, float toY);
    void destoryLayer();
    void destoryNoviceGuideLayer(Object* /*sender*/) { destoryLayer(); }
    // Aims the step guide at a button.
    void resetGuidePostion(Node* target, float delay);  // half a second at most
    void resetGuidePostion2(Node* target);

    void showUnlockTip(Node* button);  // draws the eye to it
    void removeUnlockTip(Node* button);

    // ---- The steps of the tour
    void startWithCheckpoint3();
    void startWithCheckpoint4() { startWithCheckpoint3(); }
    void startWithCheckpoint5();
    void showNoviceGuideRoom();
    void showClickMission1_1();
    void showFittingRoomShop();
    void showClickUpClothesBtn();
    void showNoviceGuideMission1Next();
    void showTapClothesTip();
    void showCloseMissionBoardLayer();
    void showBackPackGuide();
    void showHouseKeeperNickPanel();
    void initHouserKeeperClothes();
    void giveNoviceGuideSuccessReward();
    void getFreeClothesFromClothesMake();

private:
    bool isTourOver() const { return getLocalCheckPoint() >= kFinished; }
    NoviceGuideLayer* showStep(double step, float radius, float x, float y);
    void replaceGuide(Node* guide);
    void pointAt(Node* button, double step, float radius, float x, float y);
};
