#include "demo/play/Screens.h"

#include "Classes/net/GameNetDelegate.h"
#include "Classes/social/couples/CPGetTips.h"

namespace {

const Screens screens{
    {"couple", "tap mainUI_leftOutBG; tap mainUI_cpTXTIcon"},
    {"couple-find", "tap mainUI_leftOutBG; tap mainUI_cpTXTIcon; tap 寻找有缘人; see CPFind", "tap back; tap close"},
    {"couple-friends", [] { server().CS_Get_Friend_List(1, false); }},
    {"couple-tips", [] { CPGetTips::open(); }, "tap 知道了"},
};

}  // namespace
