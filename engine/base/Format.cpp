#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>

#include "engine/base/Platform.h"

namespace {

struct Conversion {
    bool zeroFill = false, alternate = false, upperCase = false, leftAlign = false;
    std::size_t width = 0;
    int precision = -1;
    char sign = 0;
    int base = 10;
};

void appendFilled(std::string& out, const Conversion& c, std::string_view text) {
    std::string_view prefix = !c.alternate ? "" : c.base == 16 ? (c.upperCase ? "0X" : "0x") : c.base == 8 ? "0" : "";
    std::size_t used = text.size() + prefix.size() + (c.sign != 0);
    std::size_t fill = c.width > used ? c.width - used : 0;
    if (!c.zeroFill && !c.leftAlign) out.append(fill, ' ');
    if (c.sign) out += c.sign;
    out += prefix;
    if (c.zeroFill) out.append(fill, '0');
    out += text;
    if (c.leftAlign && !c.zeroFill) out.append(fill, ' ');
}

uint64_t cutTo(uint64_t value, int bytes) { return bytes >= 8 ? value : value & ((uint64_t{1} << (8 * bytes)) - 1); }

void appendInteger(std::string& out, Conversion c, const FormatArgument& argument, bool isSigned) {
    uint64_t magnitude = static_cast<uint64_t>(argument.integer);
    if (isSigned && argument.kind == FormatArgument::Kind::Signed && argument.integer < 0) {
        c.sign = '-';
        magnitude = 0 - magnitude;
    } else {
        magnitude = cutTo(magnitude, argument.bytes);
    }
    char digits[24];
    char* end = std::to_chars(digits, digits + sizeof digits, magnitude, c.base).ptr;
    if (c.upperCase) std::transform(digits, end, digits, [](char d) { return d >= 'a' ? char(d - 32) : d; });
    appendFilled(out, c, {digits, static_cast<std::size_t>(end - digits)});
}

void appendReal(std::string& out, Conversion c, double value, char kind) {
    if (value < 0) {
        c.sign = '-';
        value = -value;
    }
    char pattern[] = {'%', '.', '*', kind, 0};
    char digits[400];
    int length = std::snprintf(digits, sizeof digits, pattern, std::min(c.precision < 0 ? 6 : c.precision, 40), value);
    appendFilled(out, c, {digits, static_cast<std::size_t>(std::clamp<int>(length, 0, sizeof digits - 1))});
}

}  // namespace

// The conversions are those of the game's own formatter: a precision on an integer or a text only turns zero filling
// on.
std::string formatWith(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    std::string out;
    // Short ones allocate nothing.
    if (pattern.size() > out.capacity()) out.reserve(pattern.size() + 16 * arguments.size());
    const FormatArgument* next = arguments.begin();
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '%') {
            out += pattern[i];
            continue;
        }
        Conversion c;
        auto peek = [&] { return i < pattern.size() ? pattern[i] : '\0'; };
        for (++i;; ++i) {
            if (peek() == '#')
                c.alternate = true;
            else if (peek() == '0')
                c.zeroFill = true;
            else if (peek() == '-')
                c.leftAlign = true;
            else
                break;
        }
        auto number = [&] {
            std::size_t value = 0;
            for (; peek() >= '0' && peek() <= '9'; ++i)
                value = std::min<std::size_t>(value * 10 + (peek() - '0'), 4096);
            return value;
        };
        c.width = number();
        if (peek() == '.') {
            ++i;
            c.precision = static_cast<int>(number());
        }
        while (peek() == 'l' || peek() == 'z') ++i;

        char kind = peek();
        if (!kind) break;
        if (kind == '%') {
            out += '%';
            continue;
        }
        if (std::string_view("cdiuoxXpsfg").find(kind) == std::string_view::npos) continue;
        if (next == arguments.end()) continue;
        const FormatArgument& argument = *next++;
        using Kind = FormatArgument::Kind;
        bool integer = argument.kind == Kind::Signed || argument.kind == Kind::Unsigned;
        if (kind == 'f' || kind == 'g') {
            if (argument.kind == Kind::Real)
                appendReal(out, c, argument.real, kind);
            else if (integer)
                appendReal(out, c, static_cast<double>(argument.integer), kind);
            continue;
        }
        if (c.precision >= 0) c.zeroFill = true;
        switch (kind) {
            case 'c':
                if (integer) out += static_cast<char>(argument.integer);
                break;
            case 'd':
            case 'i':
                if (integer) appendInteger(out, c, argument, true);
                break;
            case 'u':
                if (integer) appendInteger(out, c, argument, false);
                break;
            case 'o':
                c.base = 8;
                if (integer) appendInteger(out, c, argument, false);
                break;
            case 'X': c.upperCase = true; [[fallthrough]];
            case 'x':
                c.base = 16;
                if (integer) appendInteger(out, c, argument, false);
                break;
            case 'p':
                c.base = 16;
                c.alternate = true;
                if (argument.kind == Kind::Pointer || integer) appendInteger(out, c, argument, false);
                break;
            case 's':
                c.alternate = false;
                if (argument.kind == Kind::Text) appendFilled(out, c, argument.text);
                break;
        }
    }
    return out;
}

void writeLog(std::string_view line, LogLevel level, std::string_view tag) { platform().writeLog(line, level, tag); }

void registeredTwice(std::string_view what) {
    std::fputs(format("%s is registered twice\n", what).c_str(), stderr);
    std::abort();
}
