#pragma once

#include <vector>

#include "Classes/ui/Popup.h"

// Chooses a map of the town. It stays until the server's reply replaces the scene.
class PublicSceneEntry : public Popup<PublicSceneEntry> {
public:
    static constexpr int kTag = 502;
    static constexpr Place kPlace{
        .tag = kTag, .z = 300, .dim = 0, .stacks = true, .priority = -900, .view = "Community"};

    static void checkToCreate();  // from anywhere: enters the town first where that is needed

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void refreshUsersNum(const std::vector<int>& maps, const std::vector<int>& players);
    void runToMapForIndex(int map);
    void guideEnterMap() {}

private:
    void openTipBoard();
    void openLookPanel();

    Ui root_;
};
