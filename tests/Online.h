#pragma once

#include <gmock/gmock.h>

#include <string>

#include "Classes/core/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "demo/server/Answers.h"
#include "demo/server/DemoServer.h"
#include "tests/Screen.h"

// The client's network without a window: a server, a connection to it, and scripts that write down what they hear.
class Online : public Device {
protected:
    void SetUp() override;
    void TearDown() override;

    void connect();      // to `server`
    bool reconnected();  // the client gets through again by itself, in time
    void enter();        // and onto the online server, as a player with a role

    void frame(float seconds = 1 / 60.f);
    // Frames until it comes true; false when it hasn't after some seconds.
    bool until(const std::function<bool()>& condition);

    // The server sends a reply or push, and the client has handled it.
    template <class Message>
    void receive(int cmd, const Message& message) {
        receive(cmd, 0, message.SerializePartialAsString());
    }
    void receive(int cmd, int ret, const std::string& body = {});
    // Until the client has handled the next reply to this command.
    void exchange(int cmd, const std::function<void()>& request);

    // What the scripts heard: names of events, notifications and commands, one a line.
    std::string heard();
    void run(const std::string& statements);

    bool connectedAfter(int connections);
    static bool readSettings();

    const bool settings_ = readSettings();  // the server asks for some of them
    DemoServer server;
    GameNetDelegate* client = GameNetDelegate::sharedDelegate();
};
