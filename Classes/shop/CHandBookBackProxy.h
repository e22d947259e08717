#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

class Node;

class CHandBookBackProxy : public Object, public CSingleton<CHandBookBackProxy> {
public:
    void openPanel(Node* parent);
};
