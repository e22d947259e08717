#pragma once

// Only the player's own avatar is heard.
namespace AvatarSounds {

constexpr const char* kWalk = "home_Walk.mp3";
constexpr const char* kSit = "home_Sit.mp3";
constexpr const char* kLie = "home_Lay.mp3";
constexpr const char* kBathe = "home_Bath.mp3";
constexpr const char* kWater = "home_Feed.mp3";
constexpr const char* kDust = "home_Clear.mp3";
constexpr const char* kEat = "home_Eat.mp3";

}  // namespace AvatarSounds
