#pragma once

#include "engine/scene/Node.h"

class CCommonNodeFunction {
public:
    // The anchor comes to lie at its fraction of the screen or the parent: a centred node in the middle.
    static void centerNodeToScreen(Node* node);
    static void centerNodeToParent(Node* node, Point offset = {});

    static void setOpacity(Node* node, int opacity);  // of all below it that can fade
    static void grayNode(Node* node);                 // with all below it
    static void normalNode(Node* node);
};
