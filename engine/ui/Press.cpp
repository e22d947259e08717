#include "engine/ui/Press.h"

#include "engine/audio/ClickSounds.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/ScrollView.h"

namespace press {

bool isReachable(const Node* node, const Touch* touch) {
    for (; node; node = node->getParent()) {
        if (!node->Node::isVisible()) return false;
        auto* list = dynamic_cast<const ScrollView*>(node);
        if (list && (list->isDragging() || !list->getViewRect().contains(touch->getLocation()))) return false;
    }
    return true;
}

void shareWithList(const Layer* button, Touch* touch) {
    if (!button->swallowsTouches()) return;
    for (Node* node = button->getParent(); node; node = node->getParent())
        if (auto* list = dynamic_cast<ScrollView*>(node)) return list->followDrag(touch);
}

void layUnder(Node* owner, Node* picture) {
    auto others = owner->getChildren();
    picture->setIgnoresAnchorForPosition(false);
    picture->setAnchor(0.5f, 0.5f);
    picture->setPosition(owner->getContentSize().middle());
    owner->addChild(picture, 0);
    for (auto& other : others)
        if (other != picture && other->getZOrder() == 0) other->setZOrder(0);
}

void setGray(Node* picture, bool gray) {
    auto* slices = dynamic_cast<NineSlice*>(picture);
    if (slices) picture = slices->getBatch();
    if (picture) picture->setShader(gray ? Shader::gray() : Shader::normal());
}

void playClickSound(const Node* picture) {
    std::string name;
    Texture* texture = nullptr;
    if (auto* sprite = dynamic_cast<const Sprite*>(picture)) {
        if (Frame* frame = sprite->getFrame()) name = frame->name;
        texture = sprite->getTexture();
    } else if (auto* slices = dynamic_cast<const NineSlice*>(picture)) {
        texture = slices->getBatch() ? slices->getBatch()->getTexture() : nullptr;
    }
    if (name.empty() && texture) name = texture->getFile();
    ClickSounds::get().playFor(name);
}

}  // namespace press
