#pragma once

#include <array>
#include <string>

#include "Classes/fitting/photo/ShareScene.h"
#include "Classes/ui/List.h"

class Armature;
class FittingRoomScene;
class SkeletonAnimation;
class Sprite;
class heroShowLayer;
struct SkeletonEvent;

// A pose or a background to choose from.
struct actionInfo {
    std::string name;  // the figure's movement, or the picture
    std::string icon;
};

// Photo mode: poses and backgrounds for a large figure, and the shutter. The photo goes on to the share panel.
//   auto* photos = photoShare::create(-384);
//   photos->initWithNode(room);
//   scene->addChild(photos, 100);
class photoShare : public Layer, public PhotoScreen {
public:
    static photoShare* create(int touchPriority) { return make<photoShare>(touchPriority); }
    explicit photoShare(int touchPriority);
    bool init() override;

    void initWithNode(FittingRoomScene* room);
    // A figure outside the fitting room, in front of this background. It goes when the player leaves photo mode.
    void initWithFigure(heroShowLayer* figure, Sprite* background);

    void SetPaizhaoMode(bool taking) override;
    void CplayAction();  // idle again
    void ScreenShoot();

    void onEnter() override;
    void onExit() override;

private:
    void initData();
    void initTableview();
    void btnPaizhao();
    void btnLuxiang();
    void btnHezhao();
    void btnChangeType(Node* tab);
    void menuTypeChange(int tab);
    void onActionSelect(int pose);
    void onBgSelect(int chosen);
    void backToFitting();
    void onEvent(int track, const SkeletonEvent& event);
    void shoot(bool thenIdle);

    SkeletonAnimation* skeleton() const;

    std::array<actionInfo, 7> poses_;
    std::array<actionInfo, 3> backgrounds_;
    int pose_ = 0;
    Weak<heroShowLayer> figure_;
    Weak<FittingRoomScene> room_;  // where the figure stands, if it is there
    Weak<Sprite> background_;

    Ui panel_, frame_, back_;
    List<actionInfo> poseList_, backgroundList_;
    Ref<Armature> shutter_;
};
