#include "engine/base/Utf16.h"

#include <cstdint>

static constexpr uint32_t kReplacement = 0xFFFD;

// Takes one character off the front.
static uint32_t next(std::string_view& text) {
    auto first = static_cast<uint8_t>(text[0]);
    std::size_t length = first < 0x80                    ? 1
                         : first >= 0xC2 && first < 0xE0 ? 2
                         : (first & 0xF0) == 0xE0        ? 3
                         : first >= 0xF0 && first < 0xF5 ? 4
                                                         : 0;
    uint32_t value = length == 1 ? first : first & (0x7F >> length);
    std::size_t used = 1;
    while (used < length && used < text.size() && (text[used] & 0xC0) == 0x80)
        value = value << 6 | (text[used++] & 0x3F);
    bool whole = length && used == length;
    bool sound = whole && value <= 0x10FFFF && (value < 0xD800 || value > 0xDFFF) && !(length == 3 && value < 0x800) &&
                 !(length == 4 && value < 0x10000);
    text.remove_prefix(used);
    return sound ? value : kReplacement;
}

std::u16string toUtf16(std::string_view text) {
    std::u16string result;
    result.reserve(text.size());
    while (!text.empty()) {
        uint32_t value = next(text);
        if (value >= 0x10000) {
            result += static_cast<char16_t>(0xD7C0 + (value >> 10));
            value = 0xDC00 + (value & 0x3FF);
        }
        result += static_cast<char16_t>(value);
    }
    return result;
}

std::string toUtf8(std::u16string_view text) {
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        uint32_t value = text[i];
        bool pair = (value & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
        if (pair)
            value = ((value - 0xD7C0) << 10) + (text[++i] & 0x3FF);
        else if ((value & 0xF800) == 0xD800)
            value = kReplacement;

        int more = value < 0x80 ? 0 : value < 0x800 ? 1 : value < 0x10000 ? 2 : 3;
        constexpr uint8_t lead[] = {0, 0xC0, 0xE0, 0xF0};
        result += static_cast<char>(lead[more] | value >> 6 * more);
        while (more--) result += static_cast<char>(0x80 | (value >> 6 * more & 0x3F));
    }
    return result;
}
