#include "Classes/social/chat/ChatText.h"

#include <algorithm>
#include <utility>

#include "Classes/core/util/Text.h"
#include "engine/base/Utf8.h"

std::vector<std::string> splitByWidth(std::string_view text, float width) {
    constexpr float kNarrow = 1, kWide = 1.75f;
    std::vector<std::string> lines;
    std::size_t start = 0;
    float used = 0;
    for (std::size_t at = 0; at < text.size();) {
        used += utf8::read(text, at) < 0x80 ? kNarrow : kWide;
        if (used < width && at < text.size()) continue;
        lines.emplace_back(text.substr(start, at - start));
        start = at;
        used = 0;
    }
    return lines;
}

Speech readSpeech(const std::string& context, bool sentAsVoice) {
    if (sentAsVoice)
        if (auto fields = split(context, "##"); fields.size() >= 3) return {true, fields[1], fields[2]};
    return {false, context, {}};
}
