#include "Classes/core/LoadedContent.h"

#include "engine/anim/Armature.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Layout.h"

void forgetContent() {
    forgetLayouts();
    ArmatureStore::get().removeAll();
    FrameCache::get().removeAll();
    TextureCache::get().removeAll();
}
