#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "engine/scene/Node.h"

// The scripts' way to the voice service. There is none, so nothing is recorded or played and no handler is called.
class ChatVoiceManage : public Node, public CSingleton<ChatVoiceManage> {
public:
    void login() {}
    void startRecord() {}
    void recordFinish(const Method<>& /*recorded*/) {}
    void onChatSayClick(const std::string& /*text*/, const Method<>& played) { played_ = played; }

private:
    Method<> played_;
};
