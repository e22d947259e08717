#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

// One argument of format(), with its type.
class FormatArgument {
public:
    enum class Kind : uint8_t { Signed, Unsigned, Real, Text, Pointer };

    template <class T>
    requires std::is_integral_v<T> || std::is_enum_v<T> FormatArgument(T value)
        : kind(std::is_signed_v<T> || std::is_enum_v<T> ? Kind::Signed : Kind::Unsigned),
          bytes(sizeof(T)),
          integer(static_cast<int64_t>(value)) {}
    FormatArgument(double value) : kind(Kind::Real), bytes(sizeof value), real(value) {}
    FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const void* value)
        : kind(Kind::Pointer), bytes(sizeof value), integer(reinterpret_cast<intptr_t>(value)) {}

    Kind kind;
    uint8_t bytes = 0;
    int64_t integer = 0;
    double real = 0;
    std::string_view text;
};

std::string formatWith(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

// printf's conversions over typed arguments. Patterns may come from tables and downloaded texts: a conversion that has
// no argument left, or one of another kind, prints nothing and reads nothing.
// An object, not a function, so that a std::string among the arguments doesn't bring in std::format.
inline constexpr struct {
    template <class... Args>
    std::string operator()(std::string_view pattern, const Args&... args) const {
        return formatWith(pattern, {FormatArgument(args)...});
    }
} format;

enum class LogLevel : uint8_t {
    Info,
    Warning,  // something outside went wrong, and the game copes
    Error,    // a fault in the program or its content; fails a test or a tour
};

// One line in the log, UTF-8. The tag is for logs that sort their lines by source; empty is the game's own.
void writeLog(std::string_view line, LogLevel level = LogLevel::Info, std::string_view tag = {});

template <class... Args>
void logLine(std::string_view pattern, const Args&... args) {
    writeLog(format(pattern, args...));
}
template <class... Args>
void logTagged(std::string_view tag, std::string_view pattern, const Args&... args) {
    writeLog(format(pattern, args...), LogLevel::Info, tag);
}
template <class... Args>
void logWarning(std::string_view pattern, const Args&... args) {
    writeLog(format(pattern, args...), LogLevel::Warning);
}
template <class... Args>
void logError(std::string_view pattern, const Args&... args) {
    writeLog(format(pattern, args...), LogLevel::Error);
}

// Ends the program at its start: two owners have claimed what only one can have.
[[noreturn]] void registeredTwice(std::string_view what);
