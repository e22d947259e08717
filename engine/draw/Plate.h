#pragma once

#include <string>

class Texture;

// Stands for a picture that is not there: a plate with its name, so that a screen without its art reads like a
// wireframe. Null unless the setting "pictures.plates" names a list of sizes. Its lines are "part-of-a-name width
// height"; the longest part that fits counts. Characters behind them are drawn in place of the name, as a picture of
// digits has them: each in a cell of its own.
Texture* drawPlate(const std::string& name);
