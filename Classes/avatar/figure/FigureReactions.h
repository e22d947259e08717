#pragma once

#include <span>
#include <string>

#include "Classes/core/MusicManager.h"
#include "engine/base/Geometry.h"

// How the large figure answers a finger. Rules only; heroShowLayer plays what they say.

enum SPINE_TOUCHPOS : int {
    SPINE_TOUCHPOS_HEAD = 0,
    SPINE_TOUCHPOS_CHEST = 1,
    SPINE_TOUCHPOS_BELLY = 2,
    SPINE_TOUCHPOS_ARM = 3,
    SPINE_TOUCHPOS_LEG = 4,
    SPINE_TOUCHPOS_HIP = 5,
};

struct TouchZone {
    SPINE_TOUCHPOS zone;
    const char* bone;
    Rect box;           // about the bone
    bool grows = true;  // with the figure
};
std::span<const TouchZone> touchZones(int sex);  // the first one that is hit counts

// What is said at a touch; each voice has two habits (half 0 or 1). DUBBING_TYPE_MAX: nothing.
DUBBING_TYPE touchDubbing(int voice, int half, int zone);

struct Reaction {
    const char* animation;
    int state;  // of spineAnimationNumber while it plays
    bool loops;
};
const Reaction* reactionTo(int dubbingType);  // null when there is none

// The head looks in eight directions: 1 is the right, then counterclockwise. 0 is none.
int headDirection(Point fromHead);
// How the head turns there; from a neighbouring direction it takes a shorter way. "" when it looks there already.
std::string headAnimation(int direction, int previous);

// The folder of a suit's spoken line, before its name.
std::string addPathBySoundName(const std::string& name);
