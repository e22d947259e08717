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
    char kind = 0;  // its letter; 0: the pattern ends before it
};

// From behind the '%' up to the letter.
Conversion readConversion(std::string_view pattern, std::size_t& i) {
    Conversion c;
    auto peek = [&] { return i < pattern.size() ? pattern[i] : '\0'; };
    auto number = [&] {
        std::size_t value = 0;
        for (; peek() >= '0' && peek() <= '9'; ++i) value = std::min<std::size_t>(value * 10 + (peek() - '0'), 4096);
        return value;
    };
    for (;; ++i) {
        if (peek() == '#')
            c.alternate = true;
        else if (peek() == '0')
            c.zeroFill = true;
        else if (peek() == '-')
            c.leftAlign = true;
        else
            break;
    }
    c.width = number();
    if (peek() == '.') {
        ++i;
        c.precision = static_cast<int>(number());
    }
    while (peek() == 'l' || peek() == 'z') ++i;
    c.kind = peek();
    return c;
}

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

void appendReal(std::string& out, Conversion c, double value) {
    if (value < 0) {
        c.sign = '-';
        value = -value;
    }
    char pattern[] = {'%', '.', '*', c.kind, 0};
    char digits[400];
    int length = std::snprintf(digits, sizeof digits, pattern, std::min(c.precision < 0 ? 6 : c.precision, 40), value);
    appendFilled(out, c, {digits, static_cast<std::size_t>(std::clamp<int>(length, 0, sizeof digits - 1))});
}

void appendArgument(std::string& out, Conversion c, const FormatArgument& argument) {
    using Kind = FormatArgument::Kind;
    const bool isInteger = argument.kind == Kind::Signed || argument.kind == Kind::Unsigned;
    if (c.kind == 'f' || c.kind == 'g') {
        if (argument.kind == Kind::Real)
            appendReal(out, c, argument.real);
        else if (isInteger)
            appendReal(out, c, static_cast<double>(argument.integer));
        return;
    }
    if (c.precision >= 0) c.zeroFill = true;
    if (c.kind == 's') {
        c.alternate = false;
        if (argument.kind == Kind::Text) appendFilled(out, c, argument.text);
        return;
    }
    if (!isInteger && !(c.kind == 'p' && argument.kind == Kind::Pointer)) return;
    if (c.kind == 'c') {
        out += static_cast<char>(argument.integer);
        return;
    }
    if (c.kind == 'o') c.base = 8;
    if (c.kind == 'x' || c.kind == 'X' || c.kind == 'p') c.base = 16;
    if (c.kind == 'p') c.alternate = true;
    c.upperCase = c.kind == 'X';
    appendInteger(out, c, argument, c.kind == 'd' || c.kind == 'i');
}

}  // namespace

// The conversions are those of the game's own formatter: a precision on an integer or a text only turns zero filling
// on.
std::string formatWith(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    constexpr std::string_view kKinds = "cdiuoxXpsfg";
    std::string out;
    // Short ones allocate nothing.
    if (pattern.size() > out.capacity()) out.reserve(pattern.size() + 16 * arguments.size());
    const FormatArgument* next = arguments.begin();
    for (std::size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '%') {
            out += pattern[i];
            continue;
        }
        const Conversion c = readConversion(pattern, ++i);
        if (c.kind == '%')
            out += '%';
        else if (c.kind && kKinds.find(c.kind) != kKinds.npos && next != arguments.end())
            appendArgument(out, c, *next++);
    }
    return out;
}

void writeLog(std::string_view line, LogLevel level, std::string_view tag) { platform().writeLog(line, level, tag); }

void registeredTwice(std::string_view what) {
    std::fputs(format("%s is registered twice\n", what).c_str(), stderr);
    std::abort();
}
