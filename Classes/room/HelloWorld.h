#pragma once

#include "Classes/room/virtualHelloWorld.h"

// The room of a home.
class HelloWorld : public virtualHelloWorld {
public:
    void refreshRoom();  // lays it out again for the current room size
};
