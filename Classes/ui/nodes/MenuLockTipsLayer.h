#pragma once

#include "engine/scene/Layer.h"

// Tells for three seconds which mission opens something: "3-12".
class MenuLockTipsLayer : public Layer {
public:
    static constexpr int kTag = 501;

    static MenuLockTipsLayer* create(int chapter, int checkpoint) {
        return make<MenuLockTipsLayer>(chapter, checkpoint);
    }
    MenuLockTipsLayer(int chapter, int checkpoint) : chapter_(chapter), checkpoint_(checkpoint) {}

    static void createMenuLockTipsLayer(int chapter, int checkpoint);  // on the running scene, in place of another
    static void destoryMenuLockTipsLayer();
    static MenuLockTipsLayer* getMenuLockTipsLayer();

private:
    bool init() override;

    int chapter_, checkpoint_;
};
