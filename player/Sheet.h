#pragma once

#include <vector>

#include "engine/draw/Texture.h"

// The screens on the sheet with which the README opens, in its order.
inline constexpr const char* kScreensOfTheSheet[] = {
    "hub",       "fitting-room", "store-clothes", "draws", "missions",    "story-talk", "home-furniture",
    "courtyard", "town",         "arena-duel",    "chat",  "match-three",
};

// Pictures of one shape, made small and laid out in rows. Empty when there is none, or one of them is.
Image contactSheet(const std::vector<Image>& pictures);
