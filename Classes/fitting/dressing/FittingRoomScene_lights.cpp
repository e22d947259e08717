// Lights on the figure, and pictures of it. The room's own controls use none of them.
#include <algorithm>

#include "Classes/core/tables/XMLParser.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "engine/anim/Armature.h"
#include "engine/base/Values.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kLights = 30, kLight = 778;  // how many, and their tag on the figure

constexpr std::string_view kLitSlots[] = {
    "30101", "40701", "40601", "40801", "51101", "41101", "100501", "10401", "40901", "1017",  "1117",  "217",
    "117",   "618",   "718",   "818",   "918",   "612",   "712",    "812",   "912",   "71301", "91301", "81301",
    "61301", "32101", "320",   "314",   "323",   "315",   "416",    "519",   "322",   "40301", "40302"};
constexpr std::string_view kBackSlots[] = {"30102", "30103", "30104",  "40702", "40602", "40802", "61104",
                                           "71104", "81104", "91104",  "61102", "71102", "81102", "91102",
                                           "51102", "41102", "100502", "10402", "40902", "41002", "71302",
                                           "91302", "81302", "61302",  "32102", "40302"};

Rect boxAround(const std::vector<Point>& points) {
    const auto [left, right] = std::ranges::minmax(points, {}, &Point::x);
    const auto [bottom, top] = std::ranges::minmax(points, {}, &Point::y);
    return {left.x, bottom.y, right.x - left.x, top.y - bottom.y};
}

Point centreOf(const std::vector<Point>& points) {
    Point sum;
    for (Point point : points) sum = sum + point;
    return sum / static_cast<float>(points.size());
}

// Draws the node as if it stood there.
Ref<RenderTexture> pictureOf(Node& node, Point at, Size size) {
    Ref<RenderTexture> canvas = RenderTexture::create(static_cast<int>(size.width), static_cast<int>(size.height));
    if (!canvas) return nullptr;
    const Point home = node.getPosition();
    node.setPosition(at);
    canvas->begin({255, 255, 255, 0});
    canvas->visit(&node);
    canvas->end();
    node.setPosition(home);
    return canvas;
}

}  // namespace

void FittingRoomScene::addLights() {
    ArmatureStore::get().add(kLightFile);
    for (int i = 0; i < kLights; ++i) {
        auto* light = Armature::create("huangzhuangguang");
        if (!light) return;
        light->setVisible(false);
        light->setMovementCallback([](Armature* ended, MovementEvent event) {
            if (event == MovementEvent::Complete) ended->setVisible(false);
        });
        sn->addChild(light, 2, kLight);
    }
}

Ui FittingRoomScene::freeLight() {
    if (!sn->getChildByTag(kLight)) addLights();
    for (const auto& child : sn->getChildren())
        if (child->getTag() == kLight && !child->isVisible()) return Ui(child);
    return {};
}

void FittingRoomScene::clothesChangeEff(const std::string& slot) {
    removeTextures();
    const auto corners = sn ? sn->getAttachmentVertices(slot) : std::vector<Point>();
    if (corners.empty() || std::ranges::count(kLitSlots, slot) == 0) return;
    const Size size = boxAround(corners).size;
    const float side = std::max(size.width, size.height);
    if (side > 0) freeLight().at(centreOf(corners)).show().play(side >= 300 ? "da" : side >= 100 ? "zhong" : "xiao");
}

int FittingRoomScene::judgeFrontOrBack(const std::string& slot) {
    return std::ranges::count(kBackSlots, slot) > 0 ? -1 : 0;
}

void FittingRoomScene::showLight(Node* armature) { Ui(armature).play("da"); }

void FittingRoomScene::delaySetAttachment() {
    if (sn) sn->setScale(1);
}

void FittingRoomScene::removeTextures() { TextureCache::get().removeUnused(); }

void FittingRoomScene::RenderToTexture() {
    if (!sn) return;
    const Size size = director().getVisibleSize();
    const Point place(size.width / 2, static_cast<float>(String(text("exportSpineY")).intValue()));
    if (auto picture = pictureOf(*sn, place, size)) picture->saveToFile("spinePicture.png");
}

Sprite* FittingRoomScene::getHighlightSprite(Sprite* sprite) {
    if (!sprite) return nullptr;
    const Rect box = sprite->getBoundingBox();
    auto picture = pictureOf(*sprite, sprite->getPosition() - box.origin, box.size);
    if (!picture) return nullptr;
    Image image = picture->readImage();
    for (std::size_t i = 0; i < image.pixels.size(); i += 4) std::fill_n(&image.pixels[i], 3, 255);
    return Sprite::create(Texture::create(image));
}
