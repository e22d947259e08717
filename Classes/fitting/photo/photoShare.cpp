#include "Classes/fitting/photo/photoShare.h"

#include <algorithm>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/CommonUtils.h"
#include "Classes/core/nodes/CPopUIManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/ui/tipS.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Menu.h"

enum { kShoot = 1, kVideo = 2, kTogether = 3 };
constexpr int kPanel = 1000, kChooser = 2000, kFrame = 2000, kTabs = 1, kTables = 101;
constexpr int kPoses = 1, kBackgrounds = 2;
constexpr const char* kIdle = "daiji1";
constexpr Size kCell{130, 110};

photoShare::photoShare(int touchPriority) {
    setTouchPriority(std::min(touchPriority, CPopUIManager::getInstancePtr()->priorityForNext(touchPriority)));
    setTouchEnabled(true);
}

bool photoShare::init() {
    Node* root = readLayout("photoUI");
    if (!root) return false;
    float offset = CommonUtils::getScreenOffsetY();
    root->setAnchor(0, 0);
    root->setPosition(director().getVisibleOrigin().x, offset);
    addChild(root, 3, 1);

    const char* arrow = "ui/iconUI/iconUI_backStepIcon.png";
    if (auto* back = MenuItemSprite::create(arrow, arrow, {}, method(this, &photoShare::backToFitting))) {
        Size size = back->getContentSize();
        back->setPosition(size.width / 2, 1136 - size.height / 2 - offset);
        auto* menu = Menu::create({back});
        menu->setPosition(0, 0);
        menu->setTouchPriority(getTouchPriority() - 10);
        addChild(menu, 4);
        back_ = back;
    }

    panel_ = child(root, kPanel);
    auto bind = [this](int tag, const Method<Node*>& pressed) {
        auto* button = child<Button>(panel_, tag);
        if (!button) return;
        button->setTouchPriority(getTouchPriority() - 10);
        button->onClick(pressed);
    };
    bind(kShoot, method(this, &photoShare::btnPaizhao));
    bind(kVideo, method(this, &photoShare::btnHezhao));
    bind(kTogether, method(this, &photoShare::btnHezhao));
    frame_ = child<NineSlice>(root, kFrame);
    if (frame_) {
        Size size = frame_->getContentSize();
        frame_->setPreferredSize({size.width, size.height - 2 * offset});
    }
    if (auto* tabs = child<Menu>(panel_, {kChooser, kTabs})) {
        tabs->setTouchPriority(getTouchPriority() - 10);
        poseTab_ = child<MenuItemSprite>(tabs, kPoses);
        backgroundTab_ = child<MenuItemSprite>(tabs, kBackgrounds);
        for (auto* tab : {poseTab_, backgroundTab_})
            if (tab) tab->onClick(method(this, &photoShare::btnChangeType));
    }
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
    Node* place = child(panel_, {kChooser, kTables});
    if (!place) return;
    auto add = [&](Weak<TableView>& table, int z) {
        if (table) table->removeFromParent();
        auto* list = TableView::create(this, place->getContentSize());
        list->setDirection(ScrollView::Direction::Horizontal);
        list->setTouchPriority(getTouchPriority() - 10);
        list->setPosition(0, 0);
        place->addChild(list, z);
        table = list;
    };
    add(poseTable_, 1);
    add(backgroundTable_, 2);
    menuTypeChange(kPoses);
}

void photoShare::btnChangeType(Node* tab) { menuTypeChange(tab->getTag()); }

void photoShare::menuTypeChange(int tab) {
    if (tab != kPoses && tab != kBackgrounds) return;
    bool poses = tab == kPoses;
    auto show = [](MenuItemSprite* item, const char* picture) {
        if (auto* image = item ? Sprite::create(picture) : nullptr) item->setNormalImage(image);
    };
    show(poseTab_, poses ? "ui/photo/photoUI_DZ.png" : "ui/photo/photoUI_BQwork.png");
    show(backgroundTab_, poses ? "ui/photo/photoUI_DZwork.png" : "ui/photo/photoUI_BG.png");
    if (!poseTable_ || !backgroundTable_) return;
    poseTable_->setVisible(poses);
    backgroundTable_->setVisible(!poses);
    (poses ? poseTable_ : backgroundTable_)->reloadData();
}

int photoShare::numberOfCellsInTableView(TableView* table) {
    return static_cast<int>(table == backgroundTable_.get() ? backgrounds_.size() : poses_.size());
}

Size photoShare::cellSizeForTable(TableView*) { return kCell; }

TableViewCell* photoShare::tableCellAtIndex(TableView* table, int index) {
    auto* cell = table->dequeueCell();
    if (!cell) cell = TableViewCell::create();
    cell->removeAllChildren();
    cell->setTag(index);
    bool poses = table == poseTable_.get();
    auto at = static_cast<std::size_t>(index);
    if (auto* button = Button::create((poses ? poses_[at] : backgrounds_[at]).icon)) {
        button->setAdjustsBackground(false);
        button->setTouchPriority(getTouchPriority() - 5);
        button->setSwallowsTouches(false);  // the list scrolls from it
        button->setPosition(60, 50);
        button->onClick(poses ? method(this, &photoShare::onActionSelect) : method(this, &photoShare::onBgSelect));
        cell->addChild(button, 0, index);
    }
    if (auto* line = Sprite::create("ui/photo/photoUI_jiange.png")) {
        line->setPosition(-5, 50);
        cell->addChild(line);
    }
    return cell;
}

void photoShare::onActionSelect(Node* button) {
    pose_ = button->getTag();
    CommonUtils::setNodeVisible(back_, true);
    auto* figure = skeleton();
    if (!figure) return;
    if (pose_ == 0) return CplayAction();
    figure->setTimeScale(1);
    figure->setAnimation(0, poses_[static_cast<std::size_t>(pose_)].name, false);
    figure->addAnimation(0, kIdle, true);
}

void photoShare::onBgSelect(Node* button) {
    int chosen = button->getTag();
    if (!background_) return;
    background_->setPicture(backgrounds_[static_cast<std::size_t>(chosen)].name);
    background_->setAnchor(chosen == 2 ? Point(0.49f, 0.23f) : Point(0.48f, 0.18f));
    background_->setScale(0.55f * CommonUtils::getUIScale());
    background_->setPosition(240, CommonUtils::getScreenOffsetY() / 2 + 200);
}

void photoShare::btnHezhao() { tipS::create("功能暂未开放"); }

// --- The photo

void photoShare::SetPaizhaoMode(bool taking) {
    CommonUtils::setNodeVisible(panel_, !taking);
    CommonUtils::setNodeVisible(back_, !taking);
    CommonUtils::setNodeVisible(frame_, taking);
}

void photoShare::btnPaizhao() {
    auto* figure = skeleton();
    if (!figure) return;
    figure->setTimeScale(1);
    CommonUtils::setNodeVisible(back_, false);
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
        shutter_->play("paizhao");
    }
    float offset = CommonUtils::getScreenOffsetY();
    Size window = director().getWinSize();
    Ref<RenderTexture> photo =
        RenderTexture::create(static_cast<int>(window.width), static_cast<int>(window.height - 2 * offset));
    bool saved = false;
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
        saved = photo->saveToFile(photoFile());
    }
    if (!saved) {
        logLine("The photo %s can't be saved", photoFile());
        return SetPaizhaoMode(false);
    }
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
