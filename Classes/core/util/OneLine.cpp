#include "Classes/core/util/OneLine.h"

#include <algorithm>

#include "engine/base/Utf8.h"

std::string oneLine(std::string_view text, int characters) {
    std::string line(utf8::first(text, characters));
    std::ranges::replace_if(
        line, [](unsigned char byte) { return byte < ' '; }, ' ');
    return line;
}
