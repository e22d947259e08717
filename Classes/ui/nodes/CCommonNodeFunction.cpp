#include "Classes/ui/nodes/CCommonNodeFunction.h"

#include "engine/draw/Shader.h"
#include "engine/scene/Director.h"

static Point fraction(Size size, Point anchor) { return {size.width * anchor.x, size.height * anchor.y}; }

void CCommonNodeFunction::centerNodeToScreen(Node* node) {
    if (node)
        node->setPosition(director().getVisibleOrigin() + fraction(director().getVisibleSize(), node->getAnchor()));
}

void CCommonNodeFunction::centerNodeToParent(Node* node, Point offset) {
    if (node && node->getParent())
        node->setPosition(fraction(node->getParent()->getContentSize(), node->getAnchor()) + offset);
}

void CCommonNodeFunction::setOpacity(Node* node, int opacity) {
    if (!node) return;
    for (const auto& child : node->getChildren()) {
        if (dynamic_cast<Tinted*>(child.get()))
            child->setOpacity(opacity);
        else
            setOpacity(child, opacity);
    }
}

static void setShader(Node* node, Shader* shader) {
    if (!node) return;
    node->setShader(shader);
    for (const auto& child : node->getChildren()) setShader(child, shader);
}

void CCommonNodeFunction::grayNode(Node* node) { setShader(node, Shader::gray()); }
void CCommonNodeFunction::normalNode(Node* node) { setShader(node, Shader::normal()); }
