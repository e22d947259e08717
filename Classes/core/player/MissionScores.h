#pragma once

#include <vector>

class Array;

constexpr int kHardGateOffset = 1000;  // the hard twin of gate N is N + this

// The best score of each dress-up mission and the clothes worn for it, kept on the device for each account.
void saveMissionHighScore(int world, int mission, int score, const std::vector<int>& clothIds);  // unless it was better
bool hasMissionHighScore(int world, int mission, bool firstSeriesToo);
int getMissionHighScoreCloth(int world, int mission, std::vector<int>& clothIds);  // the score, or 0

// Notes in "hut.xml" where the furniture of the room being shown stands; for mission 0, the current one.
void saveHutXml(const Array* furniture, int mission);
