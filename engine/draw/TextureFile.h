#pragma once

#include <string>

class Texture;

// As Texture::create(Image::load(name)), but a PNG goes there strip by strip and is never in memory as a whole. Null
// when the file is missing or broken.
Texture* loadTexture(const std::string& name);

// Pictures go to the driver in strips: a second copy of a large one costs more than all that is done to it.
int rowsOfAStrip(int width);
