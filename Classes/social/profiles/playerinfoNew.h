#pragma once

#include <string>

#include "engine/scene/Layer.h"

// The player's own card.
class playerinfoNew : public Layer {
public:
    static constexpr int kTag = 302;

    static playerinfoNew* create(int touchPriority);
    void modifyGreen(const std::string& greeting);
    void modifyBirthday(int constellation);
    void modifyTitle(int titleId);
    void modifynickname(const std::string& nick);
};
