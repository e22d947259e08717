#include "Classes/ui/CommonUtils.h"

#include <algorithm>

#include "Classes/core/util/Numbers.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"
#include "engine/scene/View.h"

std::string CommonUtils::initWithFormatAndValist(std::string_view pattern,
                                                 std::initializer_list<FormatArgument> arguments) {
    if (pattern.empty()) writeLog("CommonUtils::initWithFormatAndValist: format is null");
    return formatWith(pattern, arguments);
}

constexpr float kTabletOffset = 141.3f;  // getScreenOffsetY() on a 3:4 screen

float CommonUtils::getScreenOffsetY() {
    Size frame = director().getView() ? director().getView()->getFrameSize() : Size(640, 1136);
    return frame.width > 0 ? (1136 - 640 * frame.height / frame.width) / 2 : 0;
}

float CommonUtils::getUIScale() { return 1 - 0.2f * getScreenOffsetY() / kTabletOffset; }

float CommonUtils::getScaleWithScreenSize(float a, float b) {
    return a > b ? b : b + (b - a) * getScreenOffsetY() / -144;
}

void CommonUtils::scaleWithScreenSize(Node* node, float a, float b) {
    if (node && a <= b) node->setScale(getScaleWithScreenSize(a, b));
}

void CommonUtils::setMinScale(Node* node, Size box, bool fitSmall) {
    if (!node) return;
    Size size = node->getContentSize();
    bool tooLarge = size.width > box.width || size.height > box.height;
    bool hasSize = size.width > 0 && size.height > 0;
    node->setScale(hasSize && (tooLarge || fitSmall) ? std::min(box.width / size.width, box.height / size.height) : 1);
}

Sprite* CommonUtils::createFittingRoomBgImg(Node* parent, int kind) {
    auto* backdrop = Sprite::create(kind < 1 ? "picture/bg_fittingRoom_2.png" : "picture/bg_fittingRoom_1.png");
    if (!backdrop) return nullptr;
    placeBackdrop(backdrop, kind < 1 ? Point(0.49f, 0.23f) : Point(0.48f, 0.18f));
    if (parent) parent->addChild(backdrop, -3);
    return backdrop;
}

void CommonUtils::placeBackdrop(Sprite* backdrop, Point feet) {
    const float offset = getScreenOffsetY(), floor = offset / 2 + 200;
    const float reachesDown = ratio(floor - offset, feet.y * backdrop->getContentSize().height);  // on the tallest
    backdrop->setAnchor(feet);
    backdrop->setScale(std::max(getUIScale() * 0.55f, reachesDown));
    backdrop->setPosition(240, floor);
}

void CommonUtils::setNodeVisible(Node* node, bool visible) {
    if (node) node->setVisible(visible);
}

void CommonUtils::setLabelString(Label* label, const std::string& text) {
    if (label) label->setString(text);
}

void CommonUtils::setLabelString(Label* label, int number) { setLabelString(label, std::to_string(number)); }

void CommonUtils::setLabelAddWidth(Label* label, Color3 color, float width) {
    if (!label) return;
    label->setColor(color);
    label->newEnableStrokeWithColor(color, width);
}

void CommonUtils::setToParentCenter(const Node* parent, Node* child) {
    if (parent && child) child->setPosition(getNodeRealSize(parent).width / 2, getNodeRealSize(parent).height / 2);
}

Size CommonUtils::getNodeRealSize(const Node* node) {
    if (!node) return {};
    return {node->getContentSize().width * node->getScaleX(), node->getContentSize().height * node->getScaleY()};
}

void CommonUtils::addContentSize(Node* node, float width, float height) {
    if (!node) return;
    Size size = node->getContentSize();
    node->setContentSize({std::max(size.width + width, 0.f), std::max(size.height + height, 0.f)});
}

void CommonUtils::addPosition(Node* node, float x, float y) {
    if (node) node->setPosition(node->getPosition() + Point(x, y));
}

void CommonUtils::safeDeleteNode(Node* node, bool cleanup) {
    if (node) node->removeFromParent(cleanup);
}

bool CommonUtils::touchInNode(const Node* node, const Touch* touch) { return node && touch && node->contains(touch); }

void CommonUtils::addGrayLayer(Node* node, int zOrder, Color4 color) {
    if (node) node->addChild(ColorLayer::create(color, {1000, 1000}), zOrder);
}

void CommonUtils::setFadeInOutActions(Node* node) {
    if (node) node->runAction(act::repeatForever(act::sequence({act::fadeOut(1), act::fadeIn(1)})));
}

void CommonUtils::stopFadeInOutActions(Node* node) {
    if (node) node->stopAllActions();
}

void CommonUtils::addNodeCreateAction(Node* node) {
    if (node) node->runAction(act::sequence({act::scaleTo(0.05f, 1.05f), act::scaleTo(0.05f, 1)}));
}

void CommonUtils::addNodeDestoryAction(Node* node) {
    if (node) node->runAction(act::sequence({act::scaleTo(0.05f, 1.1f), act::scaleTo(0.05f, 0.8f), act::removeSelf()}));
}

constexpr int kShakeAction = 999990;

void CommonUtils::createRotationAnimation(Node* node) {
    if (!node || node->getActionByTag(kShakeAction)) return;
    auto* shake =
        act::repeatForever(act::sequence({act::rotateBy(0.05f, -20), act::rotateBy(0.1f, 40), act::rotateBy(0.1f, -40),
                                          act::rotateBy(0.1f, 40), act::rotateBy(0.05f, -20), act::delay(1.5f)}));
    shake->setTag(kShakeAction);
    node->runAction(shake);
}

void CommonUtils::removeRotationAnimation(Node* node) {
    if (!node) return;
    node->stopActionByTag(kShakeAction);
    node->setRotation(0);
}

// Each node runs its own steps; `steps` makes them from its number and where it goes.
template <class Steps>
static void slide(const std::vector<Node*>& nodes, const std::vector<Point>& ends, const Method<>& done, Steps steps) {
    if (nodes.size() != ends.size())
        return logLine("参数长度有问题：nodeList.size = %d,endPos.size = %d", nodes.size(), ends.size());
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]) continue;
        act::List actions = steps(static_cast<int>(i), ends[i]);
        if (i + 1 == nodes.size()) actions.push_back(act::call([done] { done(); }));
        nodes[i]->runAction(act::sequence(actions));
    }
}

void CommonUtils::nodeUnFold(const std::vector<Node*>& nodes, const std::vector<Point>& ends, const Method<>& done,
                             bool immediate) {
    int count = static_cast<int>(nodes.size());
    slide(nodes, ends, done, [&](int i, Point end) {
        return act::List{act::delay(immediate ? 0 : 0.1f * (count - i)), act::show(), act::moveTo(0.1f * (i + 1), end)};
    });
}

void CommonUtils::nodeFold(const std::vector<Node*>& nodes, const std::vector<Point>& ends, const Method<>& done,
                           bool delayed) {
    int count = static_cast<int>(nodes.size());
    slide(nodes, ends, done, [&](int i, Point end) {
        return act::List{act::delay(delayed ? 0.1f * (count - 1 - i) : 0), act::moveTo(0.1f * (i + 1), end),
                         act::hide()};
    });
}
