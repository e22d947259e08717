#pragma once

// Clothes by the part that they cover: the sub-types of their table.
constexpr int kHair = 1, kFace = 2, kDress = 7, kCoat = 8, kBottom = 11, kSocks = 12, kShoes = 13, kTop = 24;
