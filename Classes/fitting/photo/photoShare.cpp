#include "Classes/fitting/photo/photoShare.h"

#include <algorithm>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/tipS.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

enum { kShoot = 1, kVideo = 2, kTogether = 3 };
constexpr int kPanel = 1000, kChooser = 2000, kFrame = 2000, kTabs = 1, kTables = 101;
constexpr int kPoses = 1, kBackgrounds = 2;
constexpr const char* kIdle = "daiji1";
constexpr Size kCell{130, 110};

photoShare::photoShare(int touchPriority) {
    setTouchPriority(std::min(touchPriority, CPopUIManager::getInstancePtr()->priorityForNext(touchPriority)));
    setModal(true);
}

bool photoShare::init() {
    Ui screen(this);
    Ui root = screen.addLayout("photoUI", {director().getVisibleOrigin().x, screenOffset()}).anchor(0, 0).z(3).tag(1);
    if (!root) return false;
    back_ = screen.addMenu().z(4).addItem("ui/iconUI/iconUI_backStepIcon.png");
    back_.at(back_.middle().x, screenTop() - back_.middle().y).onTap(method(this, &photoShare::backToFitting));
    frame_ = root[kFrame].stretch();
    panel_ = root[kPanel];
    panel_[kShoot].onTap(method(this, &photoShare::btnPaizhao));
    panel_[kVideo].onTap(method(this, &photoShare::btnLuxiang));
    panel_[kTogether].onTap(method(this, &photoShare::btnHezhao));
    for (int tab : {kPoses, kBackgrounds})
        panel_[{kChooser, kTabs, tab}].onTap(method(this, &photoShare::btnChangeType));
    SetPaizhaoMode(false);

    shutter_ = Armature::create("paizhao");
    if (shutter_) {
        shutter_->setVisible(false);
        shutter_->setPosition(director().getWinSize().middle());
    }
    return true;
}

void photoShare::onEnter() {
    Layer::onEnter();
    if (shutter_ && !shutter_->getParent()) director().getRunningScene()->addChild(shutter_, 1000);
}

void photoShare::onExit() {
    Layer::onExit();
    if (shutter_) shutter_->removeFromParent();
    if (skeleton() && skeleton()->getTimeScale() == 0) CplayAction();  // still held for the shot
}

void photoShare::initWithNode(FittingRoomScene* room) {
    room_ = room;
    initWithFigure(room, room ? room->background.get() : nullptr);
}

void photoShare::initWithFigure(heroShowLayer* figure, Sprite* background) {
    figure_ = figure;
    background_ = background;
    initData();
    initTableview();
}

void photoShare::initData() {
    const char* names[] = {kIdle,          "beimo-bukaixin", "beimo-jingya", "daijifankun",
                           "beimo-shuang", "daijikaixin",    "daijifachou"};
    const char* icon = MyTools::getSelfSex() == 1 ? "ui/photo/photoUI_DZ%d.png" : "ui/photo/photoUI_DZM%d.png";
    for (std::size_t i = 0; i < poses_.size(); ++i) poses_[i] = {names[i], format(icon, i + 1)};
    const char* pictures[] = {"picture/bg_fittingRoom_1.png", "picture/bg_fittingRoom_2.png",
                              "picture/bg_fittingRoom.png"};
    for (std::size_t i = 0; i < backgrounds_.size(); ++i)
        backgrounds_[i] = {pictures[i], format("ui/photo/photoUI_PBG%d.png", i + 1)};
    if (figure_) figure_->setHeroUpdateState(false);
}

SkeletonAnimation* photoShare::skeleton() const { return figure_ ? figure_->getSn() : nullptr; }

// --- Choosing

void photoShare::initTableview() {
    auto add = [this](List<actionInfo>& list, const Method<int>& choose) {
        list.ui().remove();
        list = {panel_[{kChooser, kTables}],
                {.size = kCell, .horizontal = true},
                [=](Ui row, const actionInfo& entry, int index) {
                    row.addButton(entry.icon, {60, 50}).tag(index).onTap([=] { choose(index); });
                    row.addSprite("ui/photo/photoUI_jiange.png", {-5, 50});
                }};
    };
    add(poseList_, method(this, &photoShare::onActionSelect));
    add(backgroundList_, method(this, &photoShare::onBgSelect));
    poseList_.ui().z(1);
    backgroundList_.ui().z(2);
    menuTypeChange(kPoses);
}

void photoShare::btnChangeType(Node* tab) { menuTypeChange(tab->getTag()); }

void photoShare::menuTypeChange(int tab) {
    if (tab != kPoses && tab != kBackgrounds) return;
    bool poses = tab == kPoses;
    Ui tabs = panel_[{kChooser, kTabs}];
    tabs[kPoses].picture(poses ? "ui/photo/photoUI_DZ.png" : "ui/photo/photoUI_BQwork.png");
    tabs[kBackgrounds].picture(poses ? "ui/photo/photoUI_DZwork.png" : "ui/photo/photoUI_BG.png");
    poseList_.ui().show(poses);
    backgroundList_.ui().show(!poses);
    if (poses)
        poseList_.show({poses_.begin(), poses_.end()});
    else
        backgroundList_.show({backgrounds_.begin(), backgrounds_.end()});
}

void photoShare::onActionSelect(int pose) {
    pose_ = pose;
    back_.show();
    auto* figure = skeleton();
    if (!figure) return;
    if (pose_ == 0) return CplayAction();
    figure->setTimeScale(1);
    figure->setAnimation(0, poses_[static_cast<std::size_t>(pose_)].name, false);
    figure->addAnimation(0, kIdle, true);
}

void photoShare::onBgSelect(int chosen) {
    if (!background_) return;
    background_->setPicture(backgrounds_[static_cast<std::size_t>(chosen)].name);
    CommonUtils::placeBackdrop(background_, chosen == 2 ? Point(0.49f, 0.23f) : Point(0.48f, 0.18f));
}

void photoShare::btnHezhao() { tipS::create("功能暂未开放"); }

// There are no videos, which only the mode outside the fitting room says.
void photoShare::btnLuxiang() {
    if (!room_) btnHezhao();
}

// --- The photo

void photoShare::SetPaizhaoMode(bool taking) {
    panel_.show(!taking);
    back_.show(!taking);
    frame_.show(taking);
}

void photoShare::btnPaizhao() {
    auto* figure = skeleton();
    if (!figure) return;
    figure->setTimeScale(1);
    back_.hide();
    if (pose_ == 0) {
        figure->setAnimation(0, kIdle, true);
        return shoot(false);
    }
    // The pose tells itself when it is at its best.
    TrackEntry* entry = figure->setAnimation(0, poses_[static_cast<std::size_t>(pose_)].name, false);
    figure->setTrackEventListener(entry, method(this, &photoShare::onEvent));
}

void photoShare::onEvent(int track, const SkeletonEvent& event) {
    logLine("%d event: %s, %d, %f, %s", track, event.name, event.intValue, event.floatValue, event.text);
    if (event.name != "demo" || pose_ == 0 || !skeleton()) return;
    skeleton()->setTimeScale(0);
    shoot(true);
}

void photoShare::shoot(bool thenIdle) {
    SetPaizhaoMode(true);
    act::List steps = {act::delay(1), act::call(method(this, &photoShare::ScreenShoot)), act::delay(0.5f)};
    if (thenIdle) steps.push_back(act::call(method(this, &photoShare::CplayAction)));
    skeleton()->runAction(act::sequence(steps));
}

void photoShare::CplayAction() {
    auto* figure = skeleton();
    if (!figure) return;
    figure->setTimeScale(1);
    figure->setAnimation(0, kIdle, true);
}

void photoShare::ScreenShoot() {
    if (!figure_) return;
    if (shutter_) {
        shutter_->setVisible(true);
        shutter_->play("paizhao", -1, -1, 0);
    }
    float offset = CommonUtils::getScreenOffsetY();
    Size window = director().getWinSize();
    Ref<RenderTexture> photo =
        RenderTexture::create(static_cast<int>(window.width), static_cast<int>(window.height - 2 * offset));
    if (photo) {
        Point place = figure_->getPosition();
        bool shown = isVisible();
        figure_->setPosition(0, -offset);
        setVisible(false);  // the controls may lie on the figure's layer
        photo->begin({0, 0, 0, 0});
        photo->visit(figure_.get());
        photo->end();
        setVisible(shown);
        figure_->setPosition(place);
    }
    if (!savePhoto(photo)) return SetPaizhaoMode(false);
    if (auto* panel = ShareScene::create(std::min(-384, getTouchPriority() - 20))) {  // above these controls
        addChild(panel, 110);
        panel->initWithNode(this);
    } else {
        SetPaizhaoMode(false);
    }
}

void photoShare::backToFitting() {
    KeepAlive photos(this);
    Ref<heroShowLayer> figure = figure_.get();
    Ref<FittingRoomScene> room = room_.get();
    removeFromParent();
    if (!room) {
        if (figure) figure->removeFromParent();
        return;
    }
    if (background_) background_->setZOrder(-3);
    room->setZOrder(-1);
    room->setHeroUpdateState(true);
    room->setPaiZhaoMode(false);
    if (auto* skeleton = room->getSn()) {
        skeleton->setZOrder(-2);
        skeleton->setEventListener({});
        skeleton->runAction(act::moveTo(0.5f, {240, CommonUtils::getScreenOffsetY() * 0.5f + 200}));
    }
}
