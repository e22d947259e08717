#pragma once

#include <string>

#include "engine/ui/Layout.h"

// For screens that are built from layouts. Override the members of LayoutOwner to hear of named nodes and handlers.
//   class itemNode : public Layer, public ccbiVirtualFuncAchieve { … };
class ccbiVirtualFuncAchieve : public LayoutOwner {
public:
    // "NAME" of "ccbi/NAME.ccbi". False, and no root, when there is no such layout.
    bool addCCBIWithNameAndPos(const std::string& name, Node* parent, Point position, int zOrder = 0,
                               int tag = Node::kNoTag) {
        root_ = getCCBIWithName(name, parent, position, zOrder, tag);
        return root_ != nullptr;
    }
    Node* getCCBIWithName(const std::string& name, Node* parent, Point position, int zOrder = 0,
                          int tag = Node::kNoTag) {
        Node* root = parent ? readLayout(name, this) : nullptr;
        if (!root) return nullptr;
        root->setPosition(position);
        parent->addChild(root, zOrder, tag);
        return root;
    }

protected:
    Weak<Node> root_;  // of the layout added last
};
