#include "demo/play/Screens.h"

#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace {

const Screens screens{
    {"handbook", [] { CHandBookBackProxy::getInstance()->openPanel(director().getRunningScene()); }, "tap close"},
    {"handbook-achievements", [] { CAchieveProxy::getInstance()->openUI(director().getRunningScene(), 1); },
     "tap close"},
    {"handbook-suits", [] { CHandBookProxy::getInstance()->openPanelByID(director().getRunningScene(), 2); },
     "tap close"},
};

}  // namespace
