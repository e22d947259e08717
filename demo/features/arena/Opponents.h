#pragma once

class Playtester;

// Opponents stroll about a room that is wider than the screen: puts this one into a free corner, looks there, and taps
// it.
void tapOpponent(Playtester& tester, int userId);
