#include "Classes/avatar/figure/FigureReactions.h"

#include <cmath>
#include <utility>

constexpr Rect kHead(-60, -60, 120, 120);

static constexpr TouchZone kBoy[] = {
    {SPINE_TOUCHPOS_HEAD, "meimao", kHead, false},
    {SPINE_TOUCHPOS_ARM, "2_l_arm", {0, -245, 245, 245}},
    {SPINE_TOUCHPOS_ARM, "11_r_arm", {-245, -245, 245, 245}},
    {SPINE_TOUCHPOS_CHEST, "bone10", {-81, 0, 162, 93}},
    {SPINE_TOUCHPOS_BELLY, "bone9", {-81, 0, 162, 83}},
    {SPINE_TOUCHPOS_HIP, "bone", {-100, -40, 200, 80}},
    {SPINE_TOUCHPOS_LEG, "6_l_leg", {-38, -436, 114, 436}},
    {SPINE_TOUCHPOS_LEG, "8_r_leg", {-76, -436, 114, 436}},
};
static constexpr TouchZone kGirl[] = {
    {SPINE_TOUCHPOS_HEAD, "meimao", kHead, false},          {SPINE_TOUCHPOS_ARM, "l_arm1", {0, -233, 233, 233}},
    {SPINE_TOUCHPOS_ARM, "r_arm1", {-233, -233, 233, 233}}, {SPINE_TOUCHPOS_CHEST, "body2", {-54, 0, 108, 70}},
    {SPINE_TOUCHPOS_BELLY, "body2", {-54, -128, 108, 128}}, {SPINE_TOUCHPOS_LEG, "l_leg", {-35, -416, 70, 416}},
    {SPINE_TOUCHPOS_LEG, "r_leg", {-35, -416, 70, 416}},
};

std::span<const TouchZone> touchZones(int sex) {
    if (sex == 0) return kBoy;
    return kGirl;
}

DUBBING_TYPE touchDubbing(int voice, int half, int zone) {
    // Head, chest, belly, arms, legs, hips.
    static constexpr int kTypes[DUBBING_SEX_MAX][2][6] = {
        {{1, 2, 2, 2, 1, 0}, {0, 1, 1, 1, 0, 0}},
        {{2, 0, 2, 2, 1, 7}, {1, 1, 1, 1, 0, 7}},
        {{2, 0, 1, 2, 2, 7}, {2, 0, 2, 0, 0, 7}},
        {{2, 2, 1, 2, 1, 0}, {2, 0, 0, 1, 0, 0}},
    };
    if (voice < 0 || voice >= DUBBING_SEX_MAX || zone < 0 || zone > SPINE_TOUCHPOS_HIP) return DUBBING_TYPE_MAX;
    return static_cast<DUBBING_TYPE>(kTypes[voice][half != 0][zone]);
}

const Reaction* reactionTo(int dubbingType) {
    static constexpr Reaction kReactions[DUBBING_TYPE_MAX] = {
        {"beimo-bukaixin", 3, false}, {"beimo-jingya", 1, false}, {"beimo-shuang", 2, false},
        {"daiji-jianghua", 0, true},  {"daijifachou", 0, false},  {"daijifankun", 0, false},
        {"daijikaixin", 0, false},
    };
    return dubbingType >= 0 && dubbingType < DUBBING_TYPE_MAX ? &kReactions[dubbingType] : nullptr;
}

int headDirection(Point fromHead) {
    auto angle = static_cast<float>(std::atan2(fromHead.y, fromHead.x) * 180 / M_PI);
    if (angle >= 180) return 0;
    return (static_cast<int>(std::floor((angle + 22.5f) / 45)) + 8) % 8 + 1;
}

std::string headAnimation(int direction, int previous) {
    static constexpr const char* kNames[] = {"right", "rightup",  "up",   "leftup",
                                             "left",  "leftdown", "down", "rightdown"};
    if (direction < 1 || direction > 8 || direction == previous) return "";
    std::string name = std::string("daiji-") + kNames[direction - 1];
    if (previous == direction % 8 + 1) return name + "1";
    if (previous % 8 + 1 == direction && previous > 0) return name + "2";
    return name;
}

std::string addPathBySoundName(const std::string& name) {
    static constexpr std::pair<const char*, const char*> kFolders[] = {
        {"speech_MPlr", "Dubbing/boy/"},
        {"speech_FPlr", "Dubbing/girl/"},
        {"speech_Fnpc", "Dubbing/maid/"},
        {"speech_Mnpc", "Dubbing/MaleDeacons/"},
    };
    for (const auto& [mark, folder] : kFolders)
        if (name.find(mark) != std::string::npos) return folder + name;
    return name;
}
