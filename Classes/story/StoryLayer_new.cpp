// The story player's coming and going, its buttons, and what follows a task.
#include "Classes/story/StoryLayer_new.h"

#include "Classes/avatar/FastCombineTextureManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/showSuitOrStarWarn.h"
#include "Classes/story/HelloWorld_new.h"
#include "Classes/story/StoryProgress.h"
#include "Classes/story/StoryVisit.h"
#include "Classes/story/ZoomControllerLayer.h"
#include "Classes/story/player_new.h"
#include "Classes/story/popupAcceptMission_new.h"
#include "Classes/story/uiLayer_new.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/tipS.h"
#include "engine/draw/RichText.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Menu.h"

namespace {

using story::Position;
using story::TaskAction;

constexpr const char* kOwnTexture = "storySpine(me)";
constexpr const char* kHousekeeperTexture = "storySpine(houseKeeper)";
constexpr int kBackdropOrder = 98;  // over the room and its controls, below pictures and talks

class SceneMenu : public Menu, public NoPopup {};

void advanceTo(Position position) {
    story::moveTo(position);
    story::reportIfFurther();
}

void takeUpMissionOfRoom() {
    me().takeUpMission(MissionManager::getWorldIdByStoryId(), MissionManager::getMissionIdByStoryId(),
                       me().fittingRoomType);
}

int inChosenDifficulty(int gate) {
    return missions().getGateType() == GATE_TYPE_FAERIE ? MissionManager::getHardWorldIdByCommonWorldId(gate) : gate;
}

// The next chapter stays shut while this one still asks for stars or its suit.
bool keepsFrom(int chapter, int nextRoom) {
    return missions().getBigGateState(chapter) == GATE_UNLOCK_CONDITION_UNCONDITION &&
           MissionManager::getWorldIdByStoryId(nextRoom) - 1 == chapter;
}

void takeUpChosenDifficulty() {
    me().takeUpMission(inChosenDifficulty(me().fittingRoomWorld), me().fittingRoomMission, me().fittingRoomType);
}

void returnToWorld() {
    if (auto* root = ZoomControllerLayer::running()) root->returnToWorld();
}

}  // namespace

// ---- Coming and going

void StoryLayer_new::crateStoryLayer(int storyType) {
    if (me().fittingRoomWorld <= 0 && me().fittingRoomMission < 1) return;
    auto* display = uiLayer_new::running();
    if (!display) return ZoomControllerLayer::enterMissionRoom(ZoomControllerLayer::kStoryAtOnce, false);
    display->makeWayForStory();
    auto* player = create();
    player->setStoryType(storyType);
    display->addChild(player, 8888, kTag);
}

StoryLayer_new* StoryLayer_new::running() { return child<StoryLayer_new>(uiLayer_new::running(), kTag); }

bool StoryLayer_new::init() {
    if (!Layer::init()) return false;
    dimLayer = ui().addColor({0, 0, 0, 100}).z(-3).hide();
    bubble = ui().addFrame("Input_frame.png", {593, 208}, {320, screenBottom() + 160}).insets(60);
    dialogRichText = ui().add(RichText::create(), {320, screenBottom() + 110}).size({540, 200});
    setTouchPriority(-1280);
    setTouchEnabled(true);
    if (const HelloWorld_new* room = ZoomControllerLayer::runningRoom())
        ZoomControllerLayer::running()->cameraFollowTargetNPC(room->getPlayer1());
    return true;
}

void StoryLayer_new::onEnter() {
    Layer::onEnter();
    addButtons();
    prepareOutfits();
    if (!loadSteps()) return;
    const TaskAction action = TaskAction::parse(taskTarget);
    if (storyType == kAfterMission && action.kind == TaskAction::kChange)
        advanceTo({action.room, action.task});  // who leaves now has passed the mission all the same
    if (steps_.empty()) {
        ui().hide().run(act::call(method(this, &StoryLayer_new::taskEndHandle)));
        return;
    }
    zoomSprite = ui().add(Sprite::create()).z(-2);
    frameSprite = ui().add(Sprite::create(), {320, 568}).z(-2);
    backdropSprite = display().add(Sprite::create(), {320, 568}).z(kBackdropOrder).tag(kBackdropTag);
    nameLabel = ui().addLabel(step().speakerName, 32).font(fonts::kHelvetica).stroke(5);
    playStep();
}

void StoryLayer_new::addButtons() {
    buttons_ = Ui(director().getRunningScene()).add(make<SceneMenu>(), {}).z(story::kButtonsZ).tag(kButtonsTag);
    const Ui backItem = buttons_.addItem("iconUI_backStepIcon.png").onTap(method(this, &StoryLayer_new::back));
    backItem.at(backItem.middle().x, screenTop() - backItem.middle().y - 5);

    const int chapter = missions().getCurrentWorld(GATE_TYPE_COMMON);
    const bool known =
        story::maySkip(story::getPosition(), chapter, missions().getCurrentInMissionByGateId(chapter), me().newSikpID);
    const Ui skipItem = buttons_.addItem("mainUI_tiaoguo.png", {570, screenBottom() + 77});
    skipItem.show(known && storyType != kAfterMission).onTap(method(this, &StoryLayer_new::skip));
}

void StoryLayer_new::prepareOutfits() {
    const auto outfits = me().getStoryClothArray()->all<Array>();  // of both, the player's, the housekeeper's
    storyClothes = outfits[1];
    houseClothes_ = outfits[2];
    auto* textures = FastCombineTextureManager::getInstancePtr();
    const int sex = MyTools::getSelfSex();
    textures->setPlayerSpineCombineTexture(MyTools::getSelfUserId(), kOwnTexture, storyClothes, sex);
    textures->setPlayerSpineCombineTexture(AvatarRules::kHousekeeper, kHousekeeperTexture, houseClothes_, sex != 1);
}

// Of a main and a branch task with one number, the first says whom it is about and what follows. A group that is
// missing tells nothing.
bool StoryLayer_new::loadSteps() {
    const auto room = StoryRoom::read(me().newRoomWorld, StoryRoom::IfMissing::TheLast);
    logLine("当前关卡的位置：%d ,%d,==%s", me().newRoomWorld, me().newRoomMission, std::to_string(room ? room->id : 0));
    const StoryTask* first = room ? room->findTask(me().newRoomMission) : nullptr;
    if (first) taskTarget = first->taskTarget;
    const bool isAtTarget = first && (storyType == kAfterMission || first->targetId == storyVisit().targetId);
    const StoryTask* task = isAtTarget ? room->findTask(first->id, me().fittingRoomType) : nullptr;
    if (!task) {
        logLine("没有找到本地任务数据");
        return false;
    }
    const std::size_t group = storyType == kAfterMission ? 1 : 0;
    if (group < task->groups.size()) steps_ = task->groups[group];
    return true;
}

void StoryLayer_new::onExit() {
    Layer::onExit();
    removeButtonsAndBackdrop();
    removePictures();
    blackLayer.remove();
    storyClothes = houseClothes_ = nullptr;
    for (const char* name : {kOwnTexture, kHousekeeperTexture, "storySpine(main3 or main4)"})
        FastCombineTextureManager::getInstancePtr()->removeCombineTexture(name);
    TextureCache::get().removeUnused();
    if (auto* owner = display().as<uiLayer_new>()) owner->showButtonsAfterStory();
}

void StoryLayer_new::removeButtonsAndBackdrop() {
    buttons_.remove();
    backdropSprite.remove();
}

// ---- Buttons

void StoryLayer_new::back() {
    if (me().isNoviceWorld()) return popupPanel();
    removeButtonsAndBackdrop();
    if (me().isMissionWorld()) story::startOver();
    uiLayer_new::backToMainScene();
}

void StoryLayer_new::skip() {
    takeUpMissionOfRoom();
    if (me().isChangeBack) return skipToNextMission();
    Position stage = story::getPosition();
    getStageIdByNewRoomWorld(stage.room, stage.task);
    takeUpChosenDifficulty();
    popupAcceptMission_new::open(stage);
}

void StoryLayer_new::skipToNextMission() {
    const auto next = StoryStage::after(me().fittingRoomWorld, me().fittingRoomMission);
    if (!next) return;
    if (keepsFrom(me().fittingRoomWorld, next->room)) {
        showSuitOrStarWarn::getInstance()->showWarn(me().fittingRoomWorld);
        return;
    }
    removeButtonsAndBackdrop();
    story::moveTo({next->room, next->task});
    me().isChangeBack = false;
    ZoomControllerLayer::enterMissionRoom(ZoomControllerLayer::kPlain, false);
}

void StoryLayer_new::getStageIdByNewRoomWorld(int& world, int& task) {
    if (const auto stage = StoryStage::of(me().fittingRoomWorld, me().fittingRoomMission)) {
        world = stage->room;
        task = stage->task;
    } else {
        tipS::create("跳过关卡数据缺失");
    }
}

void StoryLayer_new::popupPanel() {
    if (storyType == kBeforeMission) popupAcceptMission_new::open();
}

// ---- The end

void StoryLayer_new::taskEndHandle() {
    const Ref<StoryLayer_new> held(this);  // the display that holds it is replaced on the way
    removeButtonsAndBackdrop();
    me().takeUpMission(me().fittingRoomWorld, me().fittingRoomMission);
    const TaskAction action = TaskAction::parse(taskTarget);
    const Position next{action.room, action.task};
    switch (action.kind) {
        case TaskAction::kEnd:
            if (me().isNoviceWorld()) return removeFromParent();
            story::moveTo({me().newRoomWorld, me().newRoomMission + 1});
            returnToWorld();
            tipS::create("剧情结束");
            return;
        case TaskAction::kChange:
            if (storyType == kBeforeMission) return offerMission();
            me().isChangeBack = true;
            if (!me().isNoviceWorld()) tipS::create(getNextTaskDescription());
            returnToWorld();
            if (auto* fresh = uiLayer_new::running(); fresh && me().isNoviceWorld()) fresh->BtnMission();
            return;
        case TaskAction::kJump: return jumpTo(next);
        case TaskAction::kGoOn: advanceTo(next); return returnToWorld();
    }
}

void StoryLayer_new::offerMission() {
    if (!me().isNoviceWorld()) {
        takeUpMissionOfRoom();
        takeUpChosenDifficulty();
        if (!missions().canEnterMission(me().fittingRoomWorld, me().fittingRoomMission, me().fittingRoomType))
            return returnToWorld();
        story::markHeard();
    }
    if (HelloWorld_new* room = ZoomControllerLayer::runningRoom()) room->showCharacters(false);
    popupPanel();
}

void StoryLayer_new::jumpTo(Position position) {
    me().takeUpMission(me().fittingRoomWorld, MissionManager::getMissionIdByStoryId());
    if (me().fittingRoomMission != MissionManager::getMissionIdByStoryId(position.room)) me().isChangeBack = false;
    const int chapter = MissionManager::getWorldIdByStoryId(inChosenDifficulty(me().newRoomWorld));
    if (keepsFrom(chapter, position.room)) {
        returnToWorld();
        showSuitOrStarWarn::getInstance()->showWarn(chapter);
        return;
    }
    advanceTo(position);
    ZoomControllerLayer::enterMissionRoom(ZoomControllerLayer::kPlain, false);
}

std::string StoryLayer_new::getNextTaskDescription() const {
    const TaskAction action = TaskAction::parse(taskTarget);
    const auto room = StoryRoom::read(action.room, StoryRoom::IfMissing::TheLast);
    const StoryTask* task = room ? room->findTask(action.task) : nullptr;
    return task ? format("接受任务:%s", task->name) : "error:table data is NULL";
}
