#include "player/LayoutPreview.h"

#include <optional>

#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/ui/Layout.h"

namespace {

// What the game fills in shows its tag.
void fillIn(Node* node) {
    std::string tag = std::to_string(node->getTag());
    auto* label = dynamic_cast<Label*>(node);
    auto* sprite = dynamic_cast<Sprite*>(node);
    if (label && label->getString().empty() && node->getTag() != Node::kNoTag) label->setString(tag);
    if (sprite && !sprite->getFrame()) sprite->setPicture(tag);
    for (const auto& child : node->getChildren()) fillIn(child);
}

// Of all that can be seen.
std::optional<Rect> boxAround(const Node* node) {
    std::optional<Rect> box;
    if (dynamic_cast<const Tinted*>(node)) box = node->getWorldBoundingBox();
    for (const auto& child : node->getChildren())
        if (auto part = boxAround(child)) box = box ? box->merged(*part) : part;
    return box;
}

}  // namespace

bool showLayout(const std::string& name) {
    director().getView()->setDesignResolution(640, 1136);
    Node* root = readLayout(name);
    if (!root) return false;
    fillIn(root);
    auto* scene = Scene::create();
    scene->addChild(ColorLayer::create({214, 226, 235, 255}));
    scene->addChild(root);
    // Where it belongs is up to whoever uses it: in the middle it can be seen.
    if (auto box = boxAround(root)) root->setPosition(root->getPosition() + Point(320, 568) - box->middle());
    director().replaceScene(scene);
    return true;
}
