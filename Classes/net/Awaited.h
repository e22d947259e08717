#pragma once

#include <map>

#include "Classes/core/CSingleton.h"

// Whether the player still is where the reply at hand was asked for; always for a push. Only then may it open or close
// a screen, or lead elsewhere. What it brings and tells counts in any case.
bool isAwaited();

// Where the player was when each request went out: in which scene, with which popup on top. For the packet path alone.
class Askers : public Object, public CSingleton<Askers> {
public:
    void asked(int seq);
    void beginReply(int seq);  // 0: a push
    void endReply() { awaited_ = true; }
    bool isAwaited() const { return awaited_; }

private:
    // By the objects' ids; 0 for none.
    struct Place {
        unsigned scene = 0, popup = 0;
        bool isSettled = false;

        bool isSame(const Place& other) const { return scene == other.scene && popup == other.popup; }
    };
    static Place inFront();
    void notePlaces(float);

    std::map<int, Place> places_;  // by the sequence number
    Place answered_;
    bool awaited_ = true;
};
