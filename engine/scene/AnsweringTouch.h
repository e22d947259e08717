#pragma once

// Whether what happens now is the player's doing: handlers of a touch are at work.
bool isAnsweringTouch();
