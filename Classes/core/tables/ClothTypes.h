#pragma once

// The sub-types of clothes that are treated in their own way. See also ClothGroup.h.
constexpr int kHair = 1, kFace = 2, kDress = 7, kCoat = 8, kBottom = 11, kTop = 24;
