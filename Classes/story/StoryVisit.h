#pragma once

#include <vector>

#include "engine/base/Geometry.h"

// What the story's room begins with beside its Surroundings, and whom the player has come to. Scripts know the fields
// as the player's: see StoryVisit_script.cpp.
struct StoryVisit {
    Point start{5, 5};  // of the player's avatar
    std::vector<int> hiddenFurniture;
    int targetId = 0;      // the character, piece of furniture or rug of the task
    Point movePos{-1, 0};  // the scripts' own
};

StoryVisit& storyVisit();
