#pragma once

#include <string>

#include "Classes/core/CSingleton.h"

class Armature;
class Array;
class SkeletonAnimation;

// Told by whoever dresses, shows and drops a figure, so that its pictures could share a texture. The renderer draws
// pictures of several textures in one call, so that nothing is left to do here.
class FastCombineTextureManager : public Object, public CSingleton<FastCombineTextureManager> {
public:
    bool isCombineTextureExist(const std::string& /*name*/) const { return false; }
    void removeCombineTexture(const std::string& /*name*/) {}

    void setPlayerSpineCombineTexture(int /*userId*/, const std::string& /*name*/, Array* /*clothes*/, int /*sex*/) {}

    void activePlayerArmatureCombineTexture(Armature* /*front*/, Armature* /*back*/, int /*userId*/) {}
    void removePlayerArmatureCombineTexture(int /*userId*/) {}
};
