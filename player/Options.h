#pragma once

#include <optional>
#include <set>
#include <string>

// The command line.
struct Options {
    static const char* const kHelp;
    // Nothing, after a line on the terminal, when it makes no sense. What --set says goes into the settings.
    static std::optional<Options> read(int count, char** words);

    int width = 640, height = 1136;
    std::string content = "build/play/demo/content";
    std::string screen, layout;
    std::string pictures, feature;  // --tour
    std::string sheet;
    std::set<std::string> settings;  // the names that were set
    bool help = false, listsScreens = false, verbose = false, noServer = false;
};
