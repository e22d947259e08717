#pragma once

#include <array>
#include <vector>

#include "Classes/minigame/EliminationUnit.h"
#include "engine/scene/Layer.h"

// The match-three board. A finger draws through up to five neighbours, which vanish when it lifts; the rest falls and
// is filled up, and at rest every group of four or more of one type vanishes by itself. There is no score and no end.
// Rows count from the bottom.
class EliminationLayer : public Layer {
public:
    static constexpr int kRows = 6, kCols = 8, kCells = kRows * kCols;
    static constexpr float kCellSize = 80;
    static constexpr Rect kPlayArea{{0, 0}, {kCols * kCellSize, kRows* kCellSize}};
    using Units = std::vector<EliminationUnit*>;

    static EliminationLayer* create() { return make<EliminationLayer>(); }
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;

    void initUnitByLevelsID(unsigned levelsId);
    void initUnitByMapID(unsigned mapId);
    void setLevelsID(unsigned levelsId) { levelsId_ = levelsId; }

    // ---- Cells. Outside the grid there is no unit.
    EliminationUnit* getUnitByIndex(int index) const;
    EliminationUnit* getUnitByRowAndCol(int row, int col) const;
    static int getUnitIndexByRowCol(int row, int col) { return row * kCols + col; }
    int getUnitIndex(const EliminationUnit* unit) const;  // −1 when it is in no cell
    void setUnit(EliminationUnit* unit, int index);
    static Point positionOfItem(int row, int col);
    static bool isOutTouchArea(Point point) { return !kPlayArea.contains(point); }
    static bool isColChainContainsUnit(const std::vector<Units>& chains, const EliminationUnit* unit);
    // What drops next in a column; −1 before it is drawn.
    int getRandUnitID(int col) const { return col >= 0 && col < kCols ? nextElements_[col] : -1; }
    void setRandUnitID(int col, int unitId);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { dropSelection(); }

private:
    // ---- Selecting
    void takeFirstUnit(const Touch* touch);
    void takeNeighbour(const Touch* touch);
    void take(EliminationUnit* unit);
    void markUnit(EliminationUnit* unit);
    bool isReachLimit() const;
    void dropSelection();

    // ---- Groups
    Units getColChain(EliminationUnit* unit) const { return run(unit, 0, 1); }  // the horizontal run
    Units getRowChain(EliminationUnit* unit) const { return run(unit, 1, 0); }  // the vertical run
    Units run(EliminationUnit* unit, int rowStep, int colStep) const;
    Units groupOf(EliminationUnit* unit) const;
    bool toCheckDestoryUnits();
    void checkAndRemoveChain();
    void showDamageValueEffect(Point point, int value);
    static void runCaromAction(Node* effect);

    // ---- Going and coming
    void destroyUnit(bool withBlocks);
    void destroyEspecialUnit(const EliminationUnit* unit);
    void vanish(EliminationUnit* unit);
    void fillVacancies();
    void createAndDropUnit(int row, int col, unsigned unitId);

    unsigned levelsId_ = 0;
    bool touchAllowed_ = false;  // nothing is falling
    bool refillNeeded_ = false;
    bool checkNeeded_ = false;  // a cell has changed since the last search for groups
    std::vector<Ref<EliminationUnit>> selection_;
    Weak<EliminationUnit> currentUnit_;  // under the finger
    std::array<Weak<EliminationUnit>, kCells> cells_;
    std::array<int, kCols> nextElements_;
};
