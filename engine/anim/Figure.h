#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/anim/Armature.h"
#include "engine/anim/ArmatureData.h"

// One armature's pose and what it plays. The pose is worked out when somebody looks: a hidden figure costs only its
// clock.
struct Figure {
    struct Display {
        Ref<Skin> skin;
        Picture picture;
    };
    struct Joint {
        const MovementData::Track* track = nullptr;  // null: at rest
        std::size_t key = 0;                         // the last one passed
        BonePose pose, blendStart;
        Transform transform;  // → armature
        std::vector<Display> skins;
        int display = -1;
        bool forced = false;
        float scale = 1;
    };

    explicit Figure(std::shared_ptr<const ArmatureData> shared);
    // Starts a movement on top of what is shown now.
    void begin(const MovementData& next, int blend);
    void settle();  // brings the joints up to date

    std::shared_ptr<const ArmatureData> data;
    std::vector<Joint> joints;
    bool stale = true;  // the joints are not where they should be

    const MovementData* movement = nullptr;  // the last one played; its end stays in sight
    bool playing = false, paused = false, loops = false;
    bool announced = false;  // its start was reported
    float frame = 0;
    float rate = 1;  // frames of the movement in 1/60 s
    float speed = 1;
    float blendFrame = 0;
    int blendFrames = 0;
    std::optional<Ease> ease;
    std::size_t nextEvent = 0;
    unsigned turn = 0;  // counts up whenever something else is played

    struct Sequence {
        std::vector<std::string> movements;  // empty: none
        std::size_t next = 0;
        int blendIn = -1;
        bool loops = false;
    } sequence;

private:
    BonePose poseAt(Joint& joint) const;
};
