#include "Classes/ui/nodes/CTextureCheck.h"

#include "engine/draw/Texture.h"

constexpr float kMostSize = 20;

void CTextureCheck::startListener() {
    TextureCache::get().setAddImgCallBack(method(this, &CTextureCheck::addImageCallBack));
    if (!listening_) paths_.clear();
    listening_ = true;
}

void CTextureCheck::addImageCallBack(std::string path, Texture*) {
    if (listening_) paths_.insert(std::move(path));
}

void CTextureCheck::removeTextures() {
    for (const auto& path : paths_) TextureCache::get().remove(path);
    paths_.clear();
    listening_ = false;
}

void CTextureCheck::checkAndRemove() {
    if (overSize_ <= kMostSize) return;
    TextureCache::get().removeUnused();
    overSize_ = 0;
}
