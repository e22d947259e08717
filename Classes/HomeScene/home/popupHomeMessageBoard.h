#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

// The guest book of a home.
class popupHomeMessageBoard : public Layer {
public:
    static constexpr int kTag = 203;

    void refreshView(const std::vector<int>& userIds, const std::vector<std::string>& texts,
                     const std::vector<int>& times);
    void refreshmbTableOneCell(int userId);
};
