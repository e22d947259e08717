// Styles, grades and rarity of clothes, as pictures.
#include <algorithm>
#include <iterator>

#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/itemScoreManager.h"
#include "Classes/core/tables/styleManager.h"
#include "Classes/core/util/Text.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/base/Values.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"

// Two for each axis.
static constexpr const char* kPoles[] = {"Grace", "Lively", "Mature",   "Cute", "Cool",
                                         "Warm",  "Simple", "Gorgeous", "Pure", "Sexy"};
constexpr int kAxes = 5;
constexpr int kFirstLabelTag = 999990;

Sprite* CommonUtils::createSingleLabel(int axis, int pole) {
    if (axis < 0 || axis >= kAxes || pole < 1 || pole > 2) return nullptr;
    return Sprite::create(format("ui/commonUI/tag_%s2.png", kPoles[2 * axis + pole - 1]));
}

Sprite* CommonUtils::addSingleLabelScore(int pole, int axis, int score) {
    static constexpr const char* kGrades[] = {"C", "B", "A", "S", "SS", "SSS"};
    auto* label = createSingleLabel(axis, pole);
    if (!label) return nullptr;
    label->setPositionX(53.2f);
    auto* mark = Sprite::create();
    int grade = itemScoreManager::getInstance()->getScoreBySection(score);
    if (grade >= 1 && grade <= std::ssize(kGrades))
        mark->setPicture(format("ui/commonUI/commonUI_Score%ssmall.png", kGrades[grade - 1]));
    mark->setPosition(82, 18);
    label->addChild(mark, 10, 1);
    return label;
}

void CommonUtils::addLabelScore(Node* parent, int clothId, const std::vector<Point>& positions, int zOrder,
                                bool keyOnly, Point anchor) {
    auto* cloth = ItemXMLManager::getInstance()->getClothDataById(clothId);
    if (!parent || !cloth) return;
    for (int axis = 0; axis < kAxes; ++axis) parent->removeChildByTag(kFirstLabelTag + axis);
    auto poles = splitToVec(cloth->label, ","), scores = splitToVec(cloth->labelScore, ",");
    auto keys = splitToVec(cloth->keyLabel, ",");
    auto next = positions.begin();
    for (int axis = 0; axis < std::ssize(poles) && next != positions.end(); ++axis) {
        if (keyOnly && std::ranges::find(keys, axis) == keys.end()) continue;
        auto* label = addSingleLabelScore(poles[axis], axis, axis < std::ssize(scores) ? scores[axis] : 0);
        if (!label) continue;
        label->setPosition(*next++);
        label->setAnchor(anchor);
        parent->addChild(label, zOrder, kFirstLabelTag + axis);
    }
}

void CommonUtils::addLabelScoreForLua(Node* parent, int clothId, const CCDrawArray* positions, int zOrder, bool keyOnly,
                                      Point anchor) {
    if (positions) addLabelScore(parent, clothId, positions->points, zOrder, keyOnly, anchor);
}

Node* CommonUtils::createItemStyleNode(int styleId) {
    if (!styleManager::getInstance()->isStyleExist(styleId)) return nullptr;
    auto* plate = NineSlice::create("ui/commonUI/commonUI_ellipseBG2.png");
    if (!plate) return nullptr;
    auto* name = Label::create(styleManager::getInstance()->getStyleName(styleId), "Arial", 25);
    plate->setPreferredSize(name->getContentSize() + Size(20, 6));
    name->setPosition(plate->getContentSize().middle());
    plate->addChild(name, 1, 1);
    return plate;
}

int CommonUtils::createItemStyleByID(Node* parent, int itemId, int tagBase, Point position, Point anchor) {
    int count = 0;
    if (!parent) return count;
    for (int style : ItemXMLManager::getInstance()->getStyleVec(itemId)) {
        auto* node = createItemStyleNode(style);
        if (!node) continue;
        node->setAnchor(anchor);
        node->setPosition(position - Point(0, 50.f * count));
        parent->addChild(node, 100, tagBase + count++);
    }
    return count;
}

std::string CommonUtils::getSearchStyleName(int type) {
    return type >= 1 && type <= std::ssize(kPoles) ? format("ui/btnTagUI/btn_%s1.png", kPoles[type - 1]) : "";
}

void CommonUtils::showSearchStypeImg(Sprite* sprite, int type) {
    std::string picture = getSearchStyleName(type);
    if (!sprite || picture.empty()) return;
    Point anchor = sprite->getAnchor();
    sprite->setPicture(picture);
    sprite->setAnchor(anchor);
}

int CommonUtils::getItemStarRare(int star) {
    return star == 3 || star == 4   ? CLOTH_STAR_STATE_RATE
           : star == 5 || star == 6 ? CLOTH_STAR_STATE_VERY_RATE
                                    : CLOTH_STAR_STATE_NONE;
}

std::string CommonUtils::getItemRareNameByStar(int star) {
    switch (getItemStarRare(star)) {
        case CLOTH_STAR_STATE_RATE: return "ui/shopUI/shopUI_rare2.png";
        case CLOTH_STAR_STATE_VERY_RATE: return "ui/shopUI/shopUI_rare.png";
        default: return "";
    }
}

void CommonUtils::setItemRateImg(Sprite* sprite, int star) {
    if (!sprite) return;
    sprite->setVisible(star >= 3);
    if (star >= 3) sprite->setPicture(getItemRareNameByStar(star));
}

std::string CommonUtils::getTopBgImgName(TOPBG_TYPE type) {
    return type == TOPBG_TYPE_WITH_HEADICON ? "ui/commonUI/commonUI_top1.png"
           : type == TOPBG_TYPE_NO_HEADICON ? "ui/commonUI/commonUI_mainTop2.png"
                                            : "";
}
