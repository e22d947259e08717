#pragma once

#include "Classes/ui/nodes/CPopUIManager.h"

// A popup keeps the touches from what lies below it. Null for any other node.
inline const Layer* asPopup(const Node* node) {
    const auto* layer = dynamic_cast<const Layer*>(node);
    return layer && layer->isModal() && !dynamic_cast<const NoPopup*>(layer) ? layer : nullptr;
}
