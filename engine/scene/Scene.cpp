#include "engine/scene/Scene.h"

Scene::Scene() {
    setContentSize(director().getWinSize());
    setAnchor(0.5f, 0.5f);
    setIgnoresAnchorForPosition(true);
}
