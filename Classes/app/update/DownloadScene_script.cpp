#include "Classes/app/update/DownloadScene.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

BIND(app) { module.type<DownloadScene>("DownloadScene", base<Layer>).function<&DownloadScene::scene>("scene"); }
