#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace story {

// ---- Texts
constexpr const char* kPlayerMark = "main1";
constexpr const char* kHousekeeperMark = "main2";

struct Nicknames {
    static Nicknames stored();
    std::string filledIn(std::string text) const;  // in place of the two marks

    std::string player, housekeeper;
};

// What the typewriter writes at one stroke: a character, a nickname, or nothing for "<c=255,0,0>" and "</c>".
struct Piece {
    std::string text;
    std::size_t length;  // of what it stands for, in bytes
    std::optional<Color3> color = {};
};
// `plain` is the colour that "</c>" goes back to.
Piece readPiece(std::string_view text, std::size_t at, const Nicknames& nicknames, Color3 plain);

// Of a black screen: "/" divides them, but for that of "</c>".
std::vector<std::string> linesOf(std::string_view text);

// ---- Places
Point parseTile(std::string_view text);  // "x,y"; what is missing is 0
// For the next entry into this room. `wasThere`: no step has brought that character in.
void rememberPlace(int userId, Point tile, bool wasThere);

// What the id of a task's target stands for.
enum class TargetKind { None, Character, Furniture, Rug };
TargetKind targetKind(int id);

// The place at the screen's edge of the button that points to a target outside. None for a target beyond a corner.
std::optional<Point> targetButtonPlace(Point target, bool isCharacter, float screenOffset);

// How a character stands to look at somebody. None when both share a tile.
struct Facing {
    bool back, mirrored;
    bool operator==(const Facing&) const = default;
};
std::optional<Facing> facingTowards(Point own, Point other);

// What the story lays over the scene, from below. Every dialog and panel lies above that.
enum SceneOrder { kButtonsZ = 1, kBlackScreenZ, kBannerZ, kOfferZ };

// ---- Progress
// What follows a task: "WORD,ROOM,TASK".
struct TaskAction {
    enum Kind {
        kEnd,     // nothing is named
        kChange,  // the mission; the position moves when it is passed
        kJump,    // into a new scene
        kGoOn,    // in the same scene
    };
    static TaskAction parse(std::string_view text);
    bool operator==(const TaskAction&) const = default;

    Kind kind = kEnd;
    int room = 0, task = 0;
};

struct Position {
    int skipMark() const { return room * 10 + task; }
    auto operator<=>(const Position&) const = default;

    int room, task;
};
// Stories of passed missions may be skipped, and those that were heard to their end before.
bool maySkip(Position position, int currentChapter, int currentMission, int skipMark);

}  // namespace story
