#pragma once

#include <string>

#include "engine/io/Files.h"

// From now on this table has these rows in place of the demo's. `folder` is the test's own.
inline void replaceTable(const std::string& folder, const std::string& name, const std::string& rows) {
    Files::get().write(folder + "own/table/" + name, "<rows>" + rows + "</rows>");
    Files::get().setSearchPaths({folder + "own", "script"});
}
