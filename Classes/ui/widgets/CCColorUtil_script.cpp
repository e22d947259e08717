#include "Classes/ui/widgets/CCColorUtil.h"
#include "engine/anim/Skeleton.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/script/Binder.h"

BIND(ui) {
    auto util = module.type<CCColorUtil>("CCColorUtil");
    auto bind = [&]<class T>(T*) {
        util.function<static_cast<void (*)(T*)>(&CCColorUtil::addGray)>("addGray")
            .template function<static_cast<void (*)(T*)>(&CCColorUtil::removeGray)>("removeGray");
    };
    bind(static_cast<Sprite*>(nullptr));
    bind(static_cast<NineSlice*>(nullptr));
    bind(static_cast<SpriteBatch*>(nullptr));
    bind(static_cast<SkeletonAnimation*>(nullptr));
}
