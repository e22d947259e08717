#include "engine/base/Utf8.h"

#include <cstdint>

namespace utf8 {

char32_t read(std::string_view text, std::size_t& at) {
    constexpr char32_t kBroken = 0xFFFD;
    auto lead = static_cast<uint8_t>(text[at++]);
    if (lead < 0x80) return lead;
    int more = lead >= 0xF0 && lead < 0xF5 ? 3 : lead >= 0xE0 && lead < 0xF0 ? 2 : lead >= 0xC2 && lead < 0xE0 ? 1 : 0;
    if (more == 0 || text.size() - at < static_cast<std::size_t>(more)) return kBroken;
    char32_t character = lead & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        auto byte = static_cast<uint8_t>(text[at + i]);
        if ((byte & 0xC0) != 0x80) return kBroken;
        character = character << 6 | (byte & 0x3F);
    }
    at += more;
    return character;
}

int length(std::string_view text) {
    int count = 0;
    for (std::size_t at = 0; at < text.size(); ++count) read(text, at);
    return count;
}

std::string_view first(std::string_view text, int characters) {
    std::size_t at = 0;
    for (; characters > 0 && at < text.size(); --characters) read(text, at);
    return text.substr(0, at);
}

std::string_view last(std::string_view text, int characters) {
    return text.substr(first(text, length(text) - characters).size());
}

std::string_view withoutLast(std::string_view text) { return first(text, length(text) - 1); }

}  // namespace utf8
