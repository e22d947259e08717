#include "demo/play/Screens.h"

#include "Classes/net/GameNetDelegate.h"
#include "engine/script/Binder.h"

namespace {

const Screens screens{
    {"friends", "tap mainUI_socialIcon; tap mainUI_friendIcon", "tap iconUI_backStepIcon; tap mainUI_socialIcon"},
    {"friends-search", "tap mainUI_socialIcon; tap mainUI_friendIcon; tap homeUI_searchIcon",
     "tap outside; tap iconUI_backStepIcon; tap mainUI_socialIcon"},
};

void requestFriendList(int type, bool openScreen) { server().CS_Get_Friend_List(type, openScreen); }

}  // namespace

// Only this request makes its reply open the screen; the library gives the scripts no name for it.
BIND(demo) { module.function<&requestFriendList>("requestFriendList"); }
