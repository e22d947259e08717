#include "demo/play/Screens.h"

namespace {

const Screens screens{
    {.name = "hub", .open = "script smgr:showScene('Main')", .stays = true},
    {"activities", "tap mainUI_activityIcon"},
    {"photo", "tap mainUI_photoIcon"},
    {.name = "photo-share",
     .open = "tap mainUI_photoIcon; tap photoUI_paizhao; see ShareScene; wait 1",
     .close = "tap 320,800; tap iconUI_backStepIcon"},
};

}  // namespace
