#pragma once

#include "Classes/story/StoryRules.h"

// How far the story has come. The player's state has where it is played, and how far it was; the common data has what
// the server holds of that, and changes with its replies only.
namespace story {

Position getPosition();
Position getFurthest();
void moveTo(Position position);
void startOver();         // in its first room
void reportIfFurther();   // where it is played now. Only who advances calls this: not every position is progress
void reportAgain();       // how far it was, unless the server knows
void goOnFromFurthest();  // which the server has just told, unless the last report was lost

void markHeard();  // the story up to here may be skipped from now on

}  // namespace story
