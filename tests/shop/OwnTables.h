#pragma once

#include "tests/fixtures/Player.h"

// A player whose tables the test writes; the others are the demo's.
class OwnTables : public Player {
protected:
    void write(const std::string& name, const std::string& text) { replaceFile("table/" + name, text); }
    static void setData(int id, int value) { commonDataManager::getInstance()->setCommonData(id, value); }
};
