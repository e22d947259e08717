#pragma once

#include "tests/fixtures/Player.h"

// A player whose tables the test writes; the others are the demo's.
class OwnTables : public Player {
protected:
    void write(const std::string& name, const std::string& text) {
        Files::get().write(device.folder + "own/table/" + name, text);
        Files::get().setSearchPaths({device.folder + "own"});
    }
    static void setData(int id, int value) { commonDataManager::getInstance()->setCommonData(id, value); }
};
