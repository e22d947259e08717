#pragma once

#include "Classes/core/nodes/CPopUIManager.h"

class Armature;
enum class MovementEvent;

// Celebrates a new level and tells what it brings. The first second it takes all touches, then the next one closes it.
class LevelUpNote : public Layer, public NoPopup {
public:
    static constexpr int kTag = 1111;

    static LevelUpNote* create() { return make<LevelUpNote>(); }
    bool init() override;

    void InitUI(int oldLevel, int newLevel);
    // Arranges the rows, without those that have nothing to tell.
    void setNotePos(bool powerChanged, bool hasFunction);
    void setDestoryLayerCb(const Method<>& closed) { closed_ = closed; }
    void canRemove(float) { removable_ = true; }

    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchEnded(Touch* touch) override;

private:
    void completeFunc(Armature* armature, MovementEvent event);

    Node* root_ = nullptr;
    bool removable_ = false;
    Method<> closed_;
};
