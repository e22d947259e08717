#include "Classes/ui/nodes/GameShieldLayer.h"

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

bool GameShieldLayer::init() {
    addChild(ColorLayer::create(color_));
    setModal(true);
    return true;
}

static Node* orScene(Node* parent) { return parent ? parent : director().getRunningScene(); }

GameShieldLayer* GameShieldLayer::addShieldLayer(int zOrder, int tag, Color4 color, Node* parent) {
    parent = orScene(parent);
    auto* shield = parent ? create(color, tag) : nullptr;
    if (shield) parent->addChild(shield, zOrder, tag);
    return shield;
}

bool GameShieldLayer::removeShieldLayer(int tag, Node* parent) {
    auto* shield = child<GameShieldLayer>(orScene(parent), tag);
    if (shield) shield->removeFromParent();
    return shield;
}
