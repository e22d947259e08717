#pragma once

#include <set>
#include <string>

#include "Classes/core/CSingleton.h"

class Texture;

// Notes which pictures a screen loads, so that they can leave memory together with it.
class CTextureCheck : public Object, public CSingleton<CTextureCheck> {
public:
    void startListener();
    void endListener() { listening_ = false; }
    void addImageCallBack(std::string path, Texture* texture);  // the texture cache reports here
    void removeTextures();                                      // all that were noted; also ends listening

    void setOverSize(float size) { overSize_ = size; }
    void checkAndRemove();  // frees what nobody uses, once the size is too large

private:
    std::set<std::string> paths_;
    float overSize_ = 0;
    bool listening_ = false;
};
