#include "engine/scene/Scene.h"

#include "engine/scene/View.h"

Scene::Scene() {
    if (View* view = director().getView()) view->sceneBegins();
    setContentSize(director().getWinSize());
    setAnchor(0.5f, 0.5f);
    setIgnoresAnchorForPosition(true);
}
