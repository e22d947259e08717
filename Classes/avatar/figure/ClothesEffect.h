#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

// Something that glitters, flutters or glows about a cloth.
struct ClothesEffect {
    int cloth = 0;
    bool front = false;  // of the figure, or behind it
    std::string armature;
    std::string file;
    Point position;  // in the skeleton's space; from the bone, if there is one
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    int follow = 0;    // times the bone's rotation
    std::string bone;  // that it follows; "" for none
};

// One specification: "qianjing_armature/wings/12,300/1,1/0,-1/body2". Nothing when it names no layer.
std::optional<ClothesEffect> readClothesEffect(std::string_view specification);
std::vector<ClothesEffect> readClothesEffects();  // "table/spineClothesEffect.xml"
