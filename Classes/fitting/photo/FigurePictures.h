#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

class clothesItemDetail;

// The pictures that the large figure needs for its body and these clothes, as MyTools::addSourceLoadingLayer() wants
// them: without their ending.
std::vector<std::string> figurePictures(int sex, const std::vector<Ref<clothesItemDetail>>& clothes);
