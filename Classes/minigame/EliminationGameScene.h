#pragma once

#include "Classes/core/Property.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

class EliminationLayer;

// The match-three game. Its tables live as long as the scene. Whoever opens it also has to lead out of it.
class EliminationGameScene : public Scene {
public:
    static Scene* getScene();
    static EliminationGameScene* create() { return make<EliminationGameScene>(); }
    bool init() override;
    ~EliminationGameScene() override;
};

// The board, clipped to its cells, below the overlay.
class EliminationGameLayer : public Layer {
public:
    static constexpr int kTag = 300;

    static EliminationGameLayer* create() { return make<EliminationGameLayer>(); }
    bool init() override;
    void addEliminationUnitToLevels(unsigned levelsId);  // on top of what lies there
    EliminationLayer* getBoard() const { return board_; }

private:
    void initClipLayer();

    EliminationLayer* board_ = nullptr;
};

// A layout over the board, only to look at.
class EliminationPlayerUI : public Layer {
    PROPERTY(int, DefaultTouchPriority)

public:
    static EliminationPlayerUI* create() { return make<EliminationPlayerUI>(); }
    bool init() override;
};

// The size of a group that has vanished, placed by its middle.
class DamageValueEffect : public Layer {
public:
    static DamageValueEffect* create() { return make<DamageValueEffect>(); }
    void handleDamageNumber(Point point, int value) { createDamageNumber(point, value); }

private:
    void createDamageNumber(Point point, int value);
};
