#include "Classes/net/netLoadingLayer.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/core/player/Counters.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/ui/commonSetting.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/draw/Label.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

constexpr int kTouchPriority = -128'000, kZOrder = 9999;
constexpr float kLoginSeconds = 30;  // logging in may take its time

// After the tour, a forced guide lasts until the server has stored it.
static bool isBeingGuided() {
    constexpr int kTourOver = 12;
    if (sceneChild<Node>(kGuideOverlayTag)) return true;
    return commonDataManager::getInstance()->getCommonDataValue(counter::kGuideCheckPoint) >= kTourOver &&
           me().savingGuide;
}

bool netLoadingLayer::init() {
    ArmatureStore::get().add("animation/jiazai/jiazai.ExportJson");
    if (auto* wheel = Armature::create("jiazai")) {
        Size visible = director().getVisibleSize();
        wheel->setPosition(director().getVisibleOrigin() + Point(visible.width / 2, visible.height / 2));
        addChild(wheel, 1);
        wheel->play("jiazai");
    }
    auto* label = Label::create("", "Microsoft YaHei", 25);
    label->setFontFillColor({255, 0, 2});
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(320, 568);
    addChild(label, 100, 2);

    setTouchPriority(kTouchPriority);
    setModal(true);
    restarSchedule();
    return true;
}

netLoadingLayer* netLoadingLayer::getNetLoadingLayer() { return sceneChild<netLoadingLayer>(kTag); }

netLoadingLayer* netLoadingLayer::createNetLoadingLayer() {
    if (auto* layer = getNetLoadingLayer()) return layer;
    Scene* scene = director().getRunningScene();
    if (!scene) return nullptr;
    writeLog("netLoadingLayer create ss");
    auto* layer = create();
    scene->addChild(layer, kZOrder, kTag);
    return layer;
}

static netLoadingLayer* raise() {
    const bool isPlayersTurn = commonSetting::getCommonSetting() || isBeingGuided();
    return isPlayersTurn ? nullptr : netLoadingLayer::createNetLoadingLayer();
}

void netLoadingLayer::waitForAnswers(bool waits) {
    if (waits && commonSetting::getCommonSetting()) return destoryNetLoadingLayer();  // or nobody could answer it
    netLoadingLayer* layer = waits ? raise() : getNetLoadingLayer();
    if (!layer) return;
    const bool waited = std::exchange(layer->waitsForAnswers_, waits);
    if (waited && !waits) layer->checkRemoveLayer();
}

void netLoadingLayer::addNetLoadingLayer(unsigned cmd, unsigned seq) {
    netLoadingLayer* layer = raise();
    if (!layer) return;
    if (cmd)
        layer->addCmdAndSeq(cmd, seq);
    else
        layer->addSpecialRequestTime();
}

void netLoadingLayer::removeNetLoadingLayer(unsigned cmd, unsigned seq) {
    netLoadingLayer* layer = getNetLoadingLayer();
    if (!layer) return;
    if (cmd)
        layer->removeCmdAndSeq(cmd, seq);
    else
        layer->delSpecialRequestTime();
}

void netLoadingLayer::destoryNetLoadingLayer() {
    if (auto* layer = getNetLoadingLayer()) layer->removeFromParent();
}

static const Hook takeDown(&Hooks::endWaiting, &netLoadingLayer::destoryNetLoadingLayer);

void netLoadingLayer::setNetLoadingLayerForver() {
    if (commonSetting::getCommonSetting()) return;
    if (auto* layer = createNetLoadingLayer()) layer->removeSchedule();
}

void netLoadingLayer::addCmdAndSeq(unsigned cmd, unsigned seq) {
    logLine("netLoadingLayer add: cmd = %d, seq = %d", cmd, seq);
    named_.insert({cmd, seq});
    restarSchedule();
}

void netLoadingLayer::removeCmdAndSeq(unsigned cmd, unsigned seq) {
    logLine("netLoadingLayer del: cmd = %d, seq = %d", cmd, seq);
    if (named_.erase({cmd, seq})) checkRemoveLayer();
}

void netLoadingLayer::addSpecialRequestTime() {
    ++specialWaits_;
    restarSchedule();
}

void netLoadingLayer::delSpecialRequestTime() {
    if (specialWaits_ > 0) --specialWaits_;
    if (!checkRemoveLayer() && checkNoSpecialTime()) restarSchedule();
}

bool netLoadingLayer::checkRemoveLayer() {
    if (!checkEmpty() || !checkNoSpecialTime()) return false;
    writeLog("netLoadingLayer del ss");
    removeFromParent();
    return true;
}

void netLoadingLayer::restarSchedule() {
    removeSchedule();
    const Scene* scene = director().getRunningScene();
    bool login = scene && scene->getTag() == kLoginSceneTag;
    scheduleOnce(method(this, &netLoadingLayer::destorySelf), login ? kLoginSeconds : server().getSoTimeout());
}

void netLoadingLayer::removeSchedule() { unschedule(method(this, &netLoadingLayer::destorySelf)); }
