#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

// Helpers that every screen uses.
class CommonUtils {
public:
    static std::string initWithFormatAndValist(std::string_view pattern,
                                               std::initializer_list<FormatArgument> arguments);
    template <class... Args>
    static std::string stringWithFormat(std::string_view pattern, const Args&... args) {
        return initWithFormatAndValist(pattern, {FormatArgument(args)...});
    }

    // Mounts the game's resource package: the app's expansion file if there is one, else "client.zpk" from the app.
    static void addExplorer();
};
