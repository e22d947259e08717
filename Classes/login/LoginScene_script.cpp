#include "Classes/login/LoginScene.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

BIND(net) { module.type<LoginScene>("LoginScene", base<Layer>).function<&LoginScene::scene>("scene"); }
