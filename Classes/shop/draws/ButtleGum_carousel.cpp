// From one machine to the next, by the arrows or a swipe. Single draws have the odd ids.
#include <algorithm>

#include "Classes/shop/draws/ButtleGum.h"
#include "Classes/ui/Builders.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"

namespace {

constexpr Tags kLeft{3, 4, 1}, kRight{3, 4, 2}, kPanels[]{{3, 4, 3}, {3, 4, 4}};  // of "bubbleGum"
constexpr Tags kFrame{3}, kPictureArea{4}, kTitle{5};                             // of a panel
constexpr int kClipTag = 111;

constexpr int kFirstFurniture = 21, kLastMachine = 100;
constexpr float kSwipe = 150, kScreenWidth = 640, kOutOfSight = -2000, kMoveSeconds = 0.2f;

int oddBefore(int id) { return id % 2 ? id - 2 : id - 3; }
int oddAfter(int id) { return id % 2 ? id + 2 : id + 1; }

// The machine's picture hangs from the top of a window as large as the area.
Ui createClipNode(const Ui& panel) {
    const Size size = panel[kPictureArea].size();
    const Point corner = panel[kPictureArea].position() - Point(size.width / 2, size.height);
    return CommonUtils::createClippingSprite(panel, {}, corner, size, {0.5f, 1}, {size.width / 2, size.height},
                                             kClipTag, "");
}

}  // namespace

void ButtleGum::initMainNode() {
    constexpr float kOffsets = 1.8f;
    for (std::size_t i = 0; i < panels_.size(); ++i) {
        Ui panel = rootNode[kPanels[i]].show();
        panel[kFrame].stretch(kOffsets).z(3);
        panel[kPictureArea].stretch(kOffsets).hide();
        panel[kTitle].moveBy(0, kOffsets * screenOffset()).z(4);
        panels_[i] = {panel, createClipNode(panel)};
    }
    bob(rootNode[kLeft].onTap(method(this, &ButtleGum::BtnLeft)), -25, 0.3f);
    bob(rootNode[kRight].onTap(method(this, &ButtleGum::BtnRigh)), 25, 0.3f);
}

bool ButtleGum::canChangeLeft() const { return !moving && currentId >= 3; }

// After the last clothes comes the first furniture.
bool ButtleGum::canChangeRight() const {
    const Gashapon& machines = *Gashapon::getInstance();
    const int next = oddAfter(currentId);
    if (moving || next > kLastMachine) return false;
    return machines.hasGashPonByID(next) || (next < kFirstFurniture && machines.hasGashPonByID(kFirstFurniture));
}

void ButtleGum::hideLeftAndRightBtn() {
    rootNode[kLeft].show(canChangeLeft());
    rootNode[kRight].show(canChangeRight());
}

void ButtleGum::changeLeft() {
    if (canChangeLeft()) changeTo(oddBefore(currentId), -2);
}

void ButtleGum::changeRight() {
    if (canChangeRight()) changeTo(oddAfter(currentId), 2);
}

void ButtleGum::changeTo(int firstId, int step) {
    for (int id = firstId; id >= 1 && id <= kLastMachine; id += step) {
        if (const _strGashapon* machine = Gashapon::getInstance()->getGashaponByID(id)) {
            showMachine(*machine);
            return moveMainNode(step > 0, false);
        }
    }
}

void ButtleGum::moveMainNode(bool toRight, bool immediate) {
    if (!immediate) std::swap(panels_[0], panels_[1]);
    const auto& [incoming, outgoing] = panels_;

    const Gashapon& machines = *Gashapon::getInstance();
    const float wanted = machines.getGashaponBigImageOffsetY(currentId);
    const float raised = std::max(0.f, std::min(wanted, wanted * screenOffset() / 144));
    const Size area = incoming.root[kPictureArea].size();
    incoming.picture.picture(machines.getGashaponBigImage(currentId)).at(area.width / 2, area.height + raised);
    if (auto* title = incoming.root[kTitle].as<Sprite>())
        title->setVisible(title->setPicture(machines.getGashaponBottomTitle(currentId)));

    auto placeAt = [](const Ui& panel, float x) {
        if (panel) panel.node()->stopAllActions();
        panel.at(x, panel.position().y);
    };
    auto slideTo = [](const Ui& panel, float x) { return act::moveTo(kMoveSeconds, {x, panel.position().y}); };
    moving = !immediate;
    if (immediate) {
        placeAt(incoming.root, 0);
        placeAt(outgoing.root, kOutOfSight);
        return;
    }
    const float from = toRight ? kScreenWidth : -kScreenWidth;
    placeAt(incoming.root, from);
    incoming.root.run(
        act::sequence({slideTo(incoming.root, 0), act::call(method(this, &ButtleGum::stopMoveCallBack))}));
    outgoing.root.run(slideTo(outgoing.root, -from));
}

void ButtleGum::ccTouchEnded(Touch* touch) {
    const float way = toNode(touch).x - toNode(touch->getStartLocation()).x;
    if (way >= kSwipe) changeLeft();
    if (way <= -kSwipe) changeRight();
}
