#pragma once

#include <functional>

// What a feature does when the handler of one of its requests will not run. It stands beside the feature's class:
//   static const OnNoAnswer giveUp(1098, [] { waiting = false; });
// It is called for each error reply to that command, and whenever the connection is lost, asked for or not.
class OnNoAnswer {
public:
    enum class Why { Refused, ConnectionLost };
    OnNoAnswer(int cmd, std::function<void(Why)> giveUp);
    OnNoAnswer(int cmd, std::function<void()> giveUp) : OnNoAnswer(cmd, [giveUp](Why) { giveUp(); }) {}

    static void refused(int cmd);
    static void connectionLost();
};
