#include <gtest/gtest.h>

#include "Classes/story/StoryRules.h"

namespace {

using namespace story;

// The pieces with "|" between them; a colour shows as its red.
std::string typed(std::string_view text) {
    std::string pieces;
    for (std::size_t at = 0; at < text.size();) {
        const Piece piece = readPiece(text, at, {"Ann", "Bob"}, kWhite);
        pieces += (at ? "|" : "") + (piece.color ? "#" + std::to_string(piece.color->r) : piece.text);
        at += piece.length;
    }
    return pieces;
}

TEST(StoryRules, TextsAreTypedPieceByPiece) {
    const std::pair<const char*, const char*> cases[] = {
        {"a玫main1main2", "a|玫|Ann|Bob"},
        {"main", "m|a|i|n"},
        {"<c=254,0,0>a</c>b", "#254|a|#255|b"},
        {"<c=257,0,0>", "#1"},
        {"<c=1,2>", "<|c|=|1|,|2|>"},
        {"<c=1,2,3", "<|c|=|1|,|2|,|3"},
        {"a<c", "a|<|c"},
    };
    for (auto [text, pieces] : cases) EXPECT_EQ(typed(text), pieces) << text;
}

TEST(StoryRules, ASlashEndsALineUnlessItEndsAColour) {
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"", {""}},
        {"/一//二", {"", "一", "", "二"}},
        {"<c=1,2,3>一</c>二/三", {"<c=1,2,3>一</c>二", "三"}},
        {"一</c", {"一<", "c"}},
    };
    for (const auto& [text, lines] : cases) EXPECT_EQ(linesOf(text), lines) << text;
}

TEST(StoryRules, WhatIsCutShortStillReads) {
    EXPECT_EQ(parseTile("4"), Point(4, 0));
    EXPECT_EQ(parseTile(""), Point(0, 0));
    EXPECT_EQ(TaskAction::parse("change,20301"), TaskAction());
    EXPECT_EQ(TaskAction::parse("jump,20401,2,x"), (TaskAction{TaskAction::kJump, 20401, 2}));
    EXPECT_EQ(TaskAction::parse("else,20401,2").kind, TaskAction::kGoOn);
}

TEST(StoryRules, TheTargetButtonKeepsToTheEdges) {
    const struct {
        Point target;
        bool isCharacter;
        float offset;
        std::optional<Point> place;
    } cases[] = {
        {{700, 500}, true, 0, Point(590, 500)},   {{300, -20}, true, 0, Point(300, 50)},
        {{300, 1200}, true, 0, Point(300, 1086)}, {{-10, 500}, true, 40, Point(50, 540)},
        {{-10, 500}, false, 40, Point(90, 500)},  {{300, 1100}, true, 40, Point(300, 1046)},
        {{300, 1100}, false, 40, std::nullopt},   {{700, -20}, true, 0, std::nullopt},
    };
    for (const auto& c : cases)
        EXPECT_EQ(targetButtonPlace(c.target, c.isCharacter, c.offset), c.place) << c.target.x << "," << c.target.y;
    for (int id : {0, 1000, 2000}) EXPECT_EQ(targetKind(id), TargetKind::None);
}

TEST(StoryRules, ACharacterTurnsToItsVisitor) {
    const std::pair<Point, Facing> cases[] = {
        {{-1, -1}, {true, false}}, {{1, 1}, {false, false}}, {{-1, 1}, {false, false}}, {{1, -1}, {false, true}},
        {{-1, 0}, {true, true}},   {{0, 1}, {false, false}}, {{0, -1}, {true, false}},  {{1, 0}, {false, true}},
        {{2, -1}, {true, false}},  {{-1, 2}, {true, true}},
    };
    for (auto [way, facing] : cases) EXPECT_EQ(facingTowards({5, 5}, Point(5, 5) + way), facing) << way.x << way.y;
    EXPECT_FALSE(facingTowards({5, 5}, {5, 5}));
}

TEST(StoryRules, OnlyWhatIsKnownMayBeSkipped) {
    EXPECT_TRUE(maySkip({10901, 1}, 2, 3, 0));
    EXPECT_TRUE(maySkip({20201, 1}, 2, 3, 0));
    EXPECT_FALSE(maySkip({20301, 1}, 2, 3, 203010));
    EXPECT_TRUE(maySkip({20301, 1}, 2, 3, 203011));
    EXPECT_FALSE(maySkip({30101, 1}, 2, 3, 999999));
}

}  // namespace
