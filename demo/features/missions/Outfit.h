#pragma once

#include <set>

// Has these clothes graded for a main mission, as the fitting room's OK does. For entries and tests.
void sendOutfit(int chapter, int mission, const std::set<int>& clothIds);
