#include "demo/play/Screens.h"

namespace {

const Screens screens{
    {"chat", "tap mainUI_chatIcon", "tap closeChat"},
    {"chat-contacts", "tap mainUI_chatIcon; tap 联系人", "tap close; tap closeChat"},
    {"chat-horn", "tap mainUI_chatIcon; tap 喇叭", "tap 取消; tap closeChat"},
};

}  // namespace
