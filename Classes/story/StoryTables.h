#pragma once

#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "Classes/core/player/Surroundings.h"
#include "engine/base/Geometry.h"

// The story as its files tell it to this player: the files of the player's sex, with the nicknames filled in.

// What the story player does at one time. Each kind uses a few of the fields.
struct StoryStep {
    enum Kind {
        kTalk = 0,
        kCameraPan = 1,  // to the tile `movie`
        kWalk = 2,       // to the tile `movie`
        kAnimation = 3,
        kMood = 4,
        kPicturePair = 6,
        kTallPicture = 7,
        kLeave = 8,
        kBlackScreen = 9,
        kMusic = 10,
        kBubble = 11,
        kPlace = 12,      // on the tile `movie`
        kFurniture = 13,  // `speakerId` is the piece; it shows when `background` is kShown
        kShake = 14,
        kBackdrop = 15,
    };
    static constexpr const char* kFolder = "picture/story/";
    static constexpr const char* kShown = "yes";
    static constexpr const char* kGirlFigure = "fernkinnv";
    static constexpr const char* kBoyFigure = "fernkinnan";

    bool bringsIn() const { return kind == kWalk || kind == kAnimation || kind == kMood || kind == kBubble; }
    RoomUser actor(Point tile) const;  // whom it brings in, unless they are there

    Kind kind = kTalk;
    int speakerId = 0;
    std::string speakerName;
    bool isHousekeeper = false;
    std::string talk;
    std::string location;  // of a talk 1 left or 2 right; else a tile
    bool showsFigure = false;
    std::string file;     // a talk's figure, or music
    std::string movie;    // an animation, a mood or a tile
    std::string time;     // seconds; of a talk "slow" or "fast" for the zooming picture
    std::string picture;  // with kFolder in front
    std::string background;
};

struct StoryTask {
    int id = 0;
    int targetId = 0;  // a character, a piece of furniture or a rug: see story::targetKind()
    int missionType = 0;
    std::string name;
    std::string mission;                         // what the player is asked to wear
    std::string taskTarget;                      // what follows: see story::TaskAction
    std::vector<std::vector<StoryStep>> groups;  // before the mission, and after it
};

// A room's number is chapter × 10000 + mission × 100 + part.
struct StoryRoom {
    enum class IfMissing { Nothing, TheLast };
    static std::optional<StoryRoom> read(int id, IfMissing ifMissing);

    const StoryTask* findTask(int taskId) const;
    const StoryTask* findTask(int taskId, int missionType) const;
    // All steps up to that task or, when its mission is passed, up to the talk after it.
    std::vector<StoryStep> toldBefore(int taskId, bool missionPassed) const;
    std::vector<StoryStep> allSteps() const { return toldBefore(std::numeric_limits<int>::max(), false); }

    int id = 0;
    std::string name;
    int hutId = 0;
    Point start;                       // the player's tile
    std::vector<int> hiddenFurniture;  // at first
    std::vector<RoomUser> characters;  // without names and clothes
    std::vector<StoryTask> tasks;
};

// Where in the story a mission is offered.
struct StoryStage {
    static std::optional<StoryStage> of(int chapter, int mission);
    static std::optional<StoryStage> after(int chapter, int mission);

    int room = 0, task = 0;
};
