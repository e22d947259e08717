#include "Classes/minigame/EliminationLayer.h"

#include <algorithm>

#include "Classes/minigame/ASTables.h"
#include "Classes/minigame/EliminationGameScene.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"

namespace {

constexpr std::size_t kLongestChain = 5, kSmallestGroup = 4;
constexpr int kUnitOrder = 20, kDamageOrder = 20;
constexpr float kVanishSeconds = 0.3f, kDamageSeconds = 0.5f;

struct Step {
    int rows, cols;
};
constexpr Step kSides[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};
constexpr Step kNeighbours[] = {{1, 0}, {-1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {1, 1}, {-1, 1}};

// Where the unit lies at its full size, or one of that size beside it.
Rect placeOf(const EliminationUnit* unit, Step step = {}) {
    Size size = unit->getContentSize();
    Point shift(size.width * static_cast<float>(step.cols), size.height * static_cast<float>(step.rows));
    return {unit->getPosition() - size.middle() + shift, size};
}

bool isLoose(const EliminationUnit* unit) { return unit && !unit->getIgnoreCheck() && !unit->getDestroyIng(); }
float windowHeight() { return director().getWinSize().height; }

}  // namespace

bool EliminationLayer::init() {
    setContentSize({600, 480});
    setAnchor(0, 0);
    nextElements_.fill(-1);
    setTouchPriority(-127);
    setTouchEnabled(true);
    return true;
}

void EliminationLayer::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
}

void EliminationLayer::update(float) {
    touchAllowed_ = std::ranges::none_of(
        cells_, [](const EliminationUnit* unit) { return unit && unit->getNumberOfRunningActions() > 0; });
    if (!touchAllowed_) return;
    if (std::exchange(refillNeeded_, false))
        fillVacancies();
    else if (std::exchange(checkNeeded_, false))
        checkAndRemoveChain();
}

void EliminationLayer::initUnitByLevelsID(unsigned levelsId) {
    const ASPve* level = ASPve::getASPveByLevelsID(levelsId);
    if (!level) return;
    setLevelsID(levelsId);
    initUnitByMapID(level->getUnsignedIntValue(ASPve::kMap));
}

void EliminationLayer::initUnitByMapID(unsigned mapId) {
    const ASMap::Units* units = ASMap::getTypeVecByMapID(mapId);
    if (!units) return;
    for (int index = 0; index < kCells; ++index) {
        if (index >= std::ssize(*units)) return;
        const int row = index / kCols, col = index % kCols;
        if (auto* ground = Sprite::create((row + col) % 2 == 0 ? "sanxiao_bg_a.png" : "sanxiao_bg_b.png")) {
            ground->setPosition(positionOfItem(row, col));
            addChild(ground, 0);
        }
        createAndDropUnit(row, col, (*units)[index]);
    }
    for (int& next : nextElements_) next = ASPve::getRandElement(levelsId_);
}

// ---- Cells

EliminationUnit* EliminationLayer::getUnitByIndex(int index) const {
    return index >= 0 && index < kCells ? cells_[index].get() : nullptr;
}

EliminationUnit* EliminationLayer::getUnitByRowAndCol(int row, int col) const {
    return row >= 0 && row < kRows && col >= 0 && col < kCols ? getUnitByIndex(getUnitIndexByRowCol(row, col))
                                                              : nullptr;
}

int EliminationLayer::getUnitIndex(const EliminationUnit* unit) const {
    for (int index = 0; unit && index < kCells; ++index)
        if (cells_[index].get() == unit) return index;
    return -1;
}

bool EliminationLayer::isColChainContainsUnit(const std::vector<Units>& chains, const EliminationUnit* unit) {
    return std::ranges::any_of(chains, [&](const Units& chain) { return std::ranges::count(chain, unit) > 0; });
}

void EliminationLayer::setUnit(EliminationUnit* unit, int index) {
    if (index < 0 || index >= kCells) return;
    cells_[index] = unit;
    checkNeeded_ = true;
}

Point EliminationLayer::positionOfItem(int row, int col) {
    return Point(static_cast<float>(col) + 0.5f, static_cast<float>(row) + 0.5f) * kCellSize;
}

void EliminationLayer::setRandUnitID(int col, int unitId) {
    if (col >= 0 && col < kCols) nextElements_[col] = unitId;
}

// ---- Selecting

bool EliminationLayer::ccTouchBegan(Touch* touch) {
    dropSelection();
    if (!touchAllowed_) return true;
    auto touched = std::ranges::find_if(
        cells_, [&](const EliminationUnit* unit) { return unit && placeOf(unit).contains(toNode(touch)); });
    if (touched != cells_.end() && (*touched)->isCanSelectUnit() && (*touched)->isRealClick(touch)) take(*touched);
    return true;
}

void EliminationLayer::ccTouchMoved(Touch* touch) {
    if (!touchAllowed_ || isOutTouchArea(toNode(touch) - Point(0, EliminationUnit::kBelowFinger))) return;
    if (!currentUnit_) takeFirstUnit(touch);
    if (currentUnit_) takeNeighbour(touch);
}

void EliminationLayer::ccTouchEnded(Touch* touch) {
    if (isOutTouchArea(toNode(touch))) return dropSelection();
    destroyUnit(false);
}

void EliminationLayer::takeFirstUnit(const Touch* touch) {
    auto hit =
        std::ranges::find_if(cells_, [&](const EliminationUnit* unit) { return unit && unit->isRealClick(touch); });
    if (hit != cells_.end() && (*hit)->isCanSelectUnit()) take(*hit);
}

void EliminationLayer::takeNeighbour(const Touch* touch) {
    for (Step step : kNeighbours) {
        if (!placeOf(currentUnit_, step).contains(toNode(touch))) continue;
        auto* unit = getUnitByRowAndCol(currentUnit_->getRow() + step.rows, currentUnit_->getCol() + step.cols);
        if (unit && unit->isRealClick(touch) && unit->isCanSelectUnit()) take(unit);
        return;
    }
}

void EliminationLayer::take(EliminationUnit* unit) {
    currentUnit_ = unit;
    markUnit(unit);
}

// Going back onto the chain shortens it by one.
void EliminationLayer::markUnit(EliminationUnit* unit) {
    if (unit->getUnitState() == kUnitNormal && !isReachLimit()) {
        unit->setUnitFrameByState(kUnitSelected);
        selection_.emplace_back(unit);
    } else if (unit->getUnitState() == kUnitSelected && !selection_.empty()) {
        EliminationUnit* last = selection_.back();
        logLine("pLast  %d,%d", last->getRow(), last->getCol());
        logLine("pUnit  %d,%d", unit->getRow(), unit->getCol());
        if (unit == last && selection_.size() > 1) return;
        last->setUnitFrameByState(kUnitNormal);
        selection_.pop_back();
    }
}

bool EliminationLayer::isReachLimit() const { return selection_.size() >= kLongestChain; }

void EliminationLayer::dropSelection() {
    for (const auto& unit : std::exchange(selection_, {})) unit->setUnitFrameByState(kUnitNormal);
    currentUnit_ = nullptr;
}

// ---- Groups

// The unit, then its equals to the left or below, then those on the other side.
EliminationLayer::Units EliminationLayer::run(EliminationUnit* unit, int rowStep, int colStep) const {
    Units units{unit};
    for (int way : {-1, 1})
        for (int far = way;; far += way) {
            auto* next = getUnitByRowAndCol(unit->getRow() + far * rowStep, unit->getCol() + far * colStep);
            if (!isLoose(next) || next->getUnitType() != unit->getUnitType()) break;
            units.push_back(next);
        }
    return units;
}

// Runs joined at their crossings, for a few turns: the far end of a very winding group is not reached.
EliminationLayer::Units EliminationLayer::groupOf(EliminationUnit* unit) const {
    Units group;
    auto add = [&](const Units& units) {
        for (auto* one : units)
            if (std::ranges::count(group, one) == 0) group.push_back(one);
    };
    auto addCrossing = [&](const Units& units, auto chain) {
        for (auto* one : Units(units)) add((this->*chain)(one));
    };
    constexpr auto horizontal = &EliminationLayer::getColChain, vertical = &EliminationLayer::getRowChain;

    if (const Units across = getColChain(unit); across.size() >= 2) {
        add(across);
        addCrossing(across, vertical);
    }
    if (const Units upright = getRowChain(unit); upright.size() >= 2 || group.size() >= 2) {
        add(upright);
        addCrossing(upright, horizontal);
    }
    addCrossing(group, vertical);
    addCrossing(group, horizontal);
    return group;
}

bool EliminationLayer::toCheckDestoryUnits() {
    bool found = false;
    for (EliminationUnit* first : cells_) {
        if (!isLoose(first) || !first->isCanSelectUnit()) continue;
        const Units group = groupOf(first);
        if (group.size() < kSmallestGroup) continue;
        for (auto* unit : group) {
            unit->setIgnoreCheck(true);
            unit->setUnitFrameByState(kUnitSelected);
            logLine("destroy obj nrow = %d ; ncol = %d ; type = %d ; index = %d", unit->getRow(), unit->getCol(),
                    unit->getUnitType(), getUnitIndex(unit));
        }
        writeLog("destroy-------------------------------------------");
        showDamageValueEffect(group.front()->getPosition(), static_cast<int>(group.size()));
        found = true;
    }
    return found;
}

void EliminationLayer::checkAndRemoveChain() {
    if (toCheckDestoryUnits()) destroyUnit(true);
}

void EliminationLayer::showDamageValueEffect(Point point, int value) {
    Node* game = sceneChild(EliminationGameLayer::kTag);
    if (!game) return;
    auto* effect = DamageValueEffect::create();
    effect->handleDamageNumber(point, value);
    const float width = effect->getContentSize().width;
    if (const float beyond = std::trunc(point.x + width / 2 - kPlayArea.right()); beyond >= 1) {
        effect->setPositionX(point.x - beyond);
        logLine("DamageValueEffect x = %f, width = %f", effect->getPositionX(), width);
    }
    game->addChild(effect, kDamageOrder);
    runCaromAction(effect);
}

void EliminationLayer::runCaromAction(Node* effect) {
    effect->runAction(act::sequence({act::scaleTo(kDamageSeconds, 1), act::hide(), act::removeSelf()}));
}

// ---- Going and coming

// All that are selected, by the player or as a group.
void EliminationLayer::destroyUnit(bool withBlocks) {
    for (EliminationUnit* unit : cells_) {
        if (!unit || unit->getUnitState() != kUnitSelected) continue;
        if (withBlocks) destroyEspecialUnit(unit);
        vanish(unit);
    }
    selection_.clear();
    currentUnit_ = nullptr;
}

void EliminationLayer::destroyEspecialUnit(const EliminationUnit* unit) {
    for (Step side : kSides) {
        auto* beside = getUnitByRowAndCol(unit->getRow() + side.rows, unit->getCol() + side.cols);
        if (beside && !beside->isCanSelectUnit()) vanish(beside);
    }
}

void EliminationLayer::vanish(EliminationUnit* unit) {
    unit->stopAllActions();
    unit->setDestroyIng(true);
    unit->runAction(act::sequence({act::scaleTo(kVanishSeconds, 0), act::removeSelf()}));
    setUnit(nullptr, getUnitIndex(unit));
    refillNeeded_ = true;
}

void EliminationLayer::fillVacancies() {
    for (int col = 0; col < kCols; ++col) {
        int gaps = 0;
        for (int row = 0; row < kRows; ++row) {
            auto* unit = getUnitByRowAndCol(row, col);
            if (!unit) ++gaps;
            if (!unit || gaps == 0) continue;
            setUnit(nullptr, getUnitIndexByRowCol(row, col));
            setUnit(unit, getUnitIndexByRowCol(row - gaps, col));
            unit->setRow(row - gaps);
            const Point target = positionOfItem(row - gaps, col);
            unit->stopAllActions();
            unit->runAction(act::moveTo((unit->getPositionY() - target.y) / windowHeight(), target));
        }
        for (int row = kRows - gaps; row < kRows; ++row) {
            const int next = getRandUnitID(col) == -1 ? ASPve::getRandElement(levelsId_) : getRandUnitID(col);
            setRandUnitID(col, ASPve::getRandElement(levelsId_));
            createAndDropUnit(row, col, static_cast<unsigned>(next));
        }
    }
}

void EliminationLayer::createAndDropUnit(int row, int col, unsigned unitId) {
    auto* unit = EliminationUnit::createUnit(row, col, unitId);
    if (!unit) return;
    const Point target = positionOfItem(row, col), start = target + Point(0, windowHeight() / 2);
    unit->setPosition(start);
    unit->runAction(act::moveTo(start.y / (2 * windowHeight()), target));
    setUnit(unit, getUnitIndexByRowCol(row, col));
    addChild(unit, kUnitOrder);
}
