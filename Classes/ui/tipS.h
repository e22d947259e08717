#pragma once

#include <string>

#include "engine/scene/Layer.h"

// A toast: one line in the middle of the screen that goes by itself. A new one takes the place of the last.
class tipS : public Layer {
public:
    static constexpr int kTag = 113;

    static tipS* create(const std::string& text, int type = 0);
    static tipS* createWithXml(const std::string& key);  // the text of that key
};
