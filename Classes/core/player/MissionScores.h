#pragma once

#include <vector>

#include "Classes/core/player/MyTools.h"

class Array;

constexpr int kHardGateOffset = 1000;  // the hard twin of gate N is N + this

// The best score of each dress-up mission and the clothes worn for it, kept on the device for each account. Main and
// branch missions share their numbers: asked for are those of the type that is played now.
void saveMissionHighScore(int world, int mission, int score, const std::vector<int>& clothIds,
                          int type = me().fittingRoomType);  // unless it was better
bool hasMissionHighScore(int world, int mission, bool firstSeriesToo);
int getMissionHighScoreCloth(int world, int mission, std::vector<int>& clothIds);  // the score, or 0

// Notes in "hut.xml" where the furniture of the room being shown stands; for mission 0, the current one.
void saveHutXml(const Array* furniture, int mission);
