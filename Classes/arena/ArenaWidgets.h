#pragma once

#include <vector>

#include "Classes/ui/Ui.h"

class Armature;
class heroShowLayer;

// What several of the arena's screens are made of.
namespace arena_ui {

// Stars are the children 1 to 5 of a group, each with its light as child 1.
void lightStars(const Ui& group, int count);

// Duels left and duels a day, with the button that buys more.
void showAttempts(const Ui& group, int strokeLook);
void offerAttempts();

// Plays a movement of an armature from "animation/" or "skill/". Null when there is no such movement.
Armature* addEffect(const Ui& parent, const std::string& name, const std::string& movement, Point at, int z);

// A large figure that is only looked at; sex 1 or more is a girl. It stands at x, as high as the screen's shape asks.
heroShowLayer* addFigure(const Ui& parent, int sex, const std::vector<int>& clothes, float x);

}  // namespace arena_ui
