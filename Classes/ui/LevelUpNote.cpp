#include "Classes/ui/LevelUpNote.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/tables/LevelTable.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

constexpr const char* kCelebration = "gongxishengji";
constexpr const char* kWaiting = "xunhuan";  // its movement that goes on

static const Hook levelUp(&Hooks::showLevelUp, [](int oldLevel, int newLevel) {
    auto* scene = director().getRunningScene();
    auto* note = scene ? LevelUpNote::create() : nullptr;
    if (!note) return;
    scene->addChild(note, 1234, LevelUpNote::kTag);
    note->InitUI(oldLevel, newLevel);
});

bool LevelUpNote::init() {
    root_ = showLayout("lvlUpUI").z(4);
    return root_;
}

static void cascade(Node* node) {
    node->setCascading(true);
    for (const auto& child : node->getChildren()) cascade(child);
}

void LevelUpNote::InitUI(int oldLevel, int newLevel) {
    ArmatureStore::get().add("animation/gongxishengji/gongxishengji.ExportJson");
    if (auto* celebration = Armature::create(kCelebration)) {
        celebration->setAnchor(0.5f, 0.5f);
        celebration->setPosition(root_.node()->toNode(screenMiddle()) + Point(0, 70));
        root_.add(celebration).z(3);
        celebration->setMovementCallback(method(this, &LevelUpNote::completeFunc));
        celebration->playSequence({celebration->getMovementName(0), celebration->getMovementName(1)}, -1, true);
    }
    if (Node* panel = root_[1]) {
        panel->setZOrder(4);
        cascade(panel);
        panel->setOpacity(0);
        panel->runAction(act::fadeIn(0.5f));
    }

    auto* levels = LevelTable::getInstance();
    const auto *before = levels->find(oldLevel), *now = levels->find(newLevel);
    std::string oldPower = before ? std::to_string(before->maxPower) : "";
    std::string newPower = now ? std::to_string(now->maxPower) : "";
    std::string function = now ? now->function : "";
    setNotePos(oldPower != newPower, !function.empty());
    auto write = [this](int row, int label, const std::string& text) { root_[{1, row, label}].text(text); };
    write(1, 2, std::to_string(oldLevel));
    write(1, 4, std::to_string(newLevel));
    write(2, 1, oldPower);
    write(2, 2, newPower);
    write(3, 1, function);
    write(4, 2, now ? format("x%s", now->addPower) : "");
    scheduleOnce(method(this, &LevelUpNote::canRemove), 1.13f);
}

void LevelUpNote::setNotePos(bool powerChanged, bool hasFunction) {
    constexpr float kX = 130, kStep = 50, kMiddle = 145;
    const bool shown[] = {true, powerChanged, hasFunction, true};
    float y = kMiddle + kStep / 2 * static_cast<float>(1 + powerChanged + hasFunction);
    for (int row = 1; row <= 4; ++row) {
        Ui line = root_[{1, row}].show(shown[row - 1]);
        if (!shown[row - 1]) continue;
        line.at(kX, y);
        y -= kStep;
    }
}

void LevelUpNote::completeFunc(Armature* armature, MovementEvent event) {
    if (event == MovementEvent::Complete && armature->getCurrentMovement() == kWaiting)
        armature->play(kWaiting, -1, -1, -1);
}

void LevelUpNote::onExit() {
    Popup::onExit();
    closed_();
}
