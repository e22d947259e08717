#include "demo/play/Screens.h"

#include "Classes/social/mail/WriteMailLayer.h"

namespace {

const Screens screens{
    {"mail", "tap mainUI_socialIcon; tap mainUI_mailIcon", "tap outside; tap mainUI_socialIcon"},
    {"mail-reading", "tap mainUI_socialIcon; tap mainUI_mailIcon; tap row 0",
     "tap outside; tap outside; tap mainUI_socialIcon"},
    {"mail-writing", [] { WriteMailLayer::open(); }},
};

}  // namespace
