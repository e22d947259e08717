#include "Classes/minigame/EliminationGameScene.h"

#include "Classes/core/util/Text.h"
#include "Classes/minigame/ASTables.h"
#include "Classes/minigame/EliminationLayer.h"
#include "Classes/ui/Ui.h"
#include "engine/draw/ClippingNode.h"
#include "engine/draw/DigitLabel.h"

namespace {

constexpr unsigned kOnlyLevel = 10001;
int scenesAlive = 0;  // a new one is made before the one that it replaces goes

void letTouchesThrough(Node* node) {
    if (auto* layer = dynamic_cast<Layer*>(node)) layer->setTouchEnabled(false);
    for (const auto& child : node->getChildren()) letTouchesThrough(child);
}

}  // namespace

Scene* EliminationGameScene::getScene() {
    auto* scene = create();
    scene->addChild(EliminationGameLayer::create(), 1, EliminationGameLayer::kTag);
    return scene;
}

bool EliminationGameScene::init() {
    ++scenesAlive;
    ASSkill::loadFromFile("table/skill.csv");
    ASMap::loadFromFile("table/map.csv");
    ASElement::loadFromFile("table/elements.csv");
    ASPve::loadFromFile("table/pve.csv");
    return true;
}

EliminationGameScene::~EliminationGameScene() {
    if (--scenesAlive > 0) return;
    ASSkill::destroyASSkill();
    ASMap::destroyASMap();
    ASPve::destroyASPve();
    ASElement::destroyASElement();
}

bool EliminationGameLayer::init() {
    board_ = EliminationLayer::create();
    initClipLayer();
    addEliminationUnitToLevels(kOnlyLevel);
    addChild(EliminationPlayerUI::create(), 100);
    return true;
}

// Units that fall in from above are hidden until they reach the cells.
void EliminationGameLayer::initClipLayer() {
    auto* cells = ClippingNode::create(ColorLayer::create({255, 255, 255}, EliminationLayer::kPlayArea.size));
    Ui(this).add(cells).anchor(0, 0).at(0, 0).z(2).tag(2).add(board_);
}

void EliminationGameLayer::addEliminationUnitToLevels(unsigned levelsId) { board_->initUnitByLevelsID(levelsId); }

bool EliminationPlayerUI::init() {
    setDefaultTouchPriority(-127);
    Ui(this).addLayout("ccbi/tollGate.ccbi").z(1).tag(1);
    letTouchesThrough(this);
    return true;
}

void DamageValueEffect::createDamageNumber(Point point, int value) {
    const std::string digits = GetCharDescribeInteger(value);
    auto* label = value >= 1 ? DigitLabel::create(digits, "picture/sanxiao_shuzi_a.pvr.ccz", 46, 62, '0')
                             : DigitLabel::create(digits, "picture/sanxiao_shuzi_b.pvr.ccz", 30, 39, '-');
    const Size number = label->getContentSize();
    const Ui effect = Ui(this).size(number).anchor(0.5f, 0.5f).at(point);
    effect.add(label, number.middle());
    if (value < 1) return;
    const Ui combo = effect.addSprite("sanxiao_lianji.png");
    combo.at(number.width + combo.size().width / 2, number.height / 2);
    effect.size({number.width + combo.size().width, combo.size().height});
}
