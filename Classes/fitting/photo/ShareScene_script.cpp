#include "Classes/fitting/photo/ShareScene.h"
#include "engine/script/Binder.h"

BIND(fitting) {
    module.type<ShareScene>("ShareScene", base<Layer>)
        .constructor<>()
        .function<&ShareScene::create>("create")
        .method<&ShareScene::init>("init")
        .method<&ShareScene::initWithNode>("initWithNode")
        .variable<&ShareScene::pShare>("pShare");
}
