#pragma once

#include <string>

#include "engine/base/Object.h"

// Places that scripts lead to.
class CForLuaFunction : public Object {
public:
    // To the town, on any of its maps; answers the map when the player is there already, else 0.
    static int RunToPublicScene();
    // Numbers joined by "-": the place, then what it needs. "1-3-5-0" is mission 5 of gate 3.
    static void ActiveJump(const std::string& place);
};
