#pragma once

#include "Classes/ui/Popup.h"
#include "Classes/ui/nodes/CPopUIManager.h"

class Armature;
enum class MovementEvent;

// Celebrates a new level and tells what it brings. The first second it takes all touches, then the next one closes it.
class LevelUpNote : public Popup<LevelUpNote>, public NoPopup {
public:
    static constexpr int kTag = 1111;
    static constexpr Place kPlace{.tag = kTag, .z = 1234, .dim = 0, .priority = -1024};

    bool init() override;

    void InitUI(int oldLevel, int newLevel);
    // Arranges the rows, without those that have nothing to tell.
    void setNotePos(bool powerChanged, bool hasFunction);
    void setDestoryLayerCb(const Method<>& closed) { closed_ = closed; }
    void canRemove(float) { closeOnAnyTap(); }

    void onExit() override;

private:
    void completeFunc(Armature* armature, MovementEvent event);

    Ui root_;
    Method<> closed_;
};
