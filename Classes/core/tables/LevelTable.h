#pragma once

#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

// The player's levels, from "table/levelExp.xml".
class LevelTable : public CSingleton<LevelTable> {
public:
    struct Level {
        int id = 0;
        int exp = 0;  // to pass it
        int maxPower = 0;
        std::string function;  // what it opens, as players read it; "" when nothing
        std::string addPower;  // given with the level
    };

    LevelTable();  // reads the table
    explicit LevelTable(std::vector<Level> levels) : levels_(std::move(levels)) {}

    int levelOf(int totalExp) const;     // from 1; the last one when all are passed
    int expInLevel(int totalExp) const;  // what was gained since the last level-up
    const Level* find(int level) const;  // null when the table lacks it
    const std::vector<Level>& all() const { return levels_; }

private:
    std::vector<Level> levels_;
};
