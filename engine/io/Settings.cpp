/*
 * Answers settings from two maps, where overrides_ goes before values_. The file is read at the
 * first look-up, and again at later ones for as long as it yields nothing. set() and reload()
 * raise version_, which tells holders of derived values to make them anew.
 */
#include "engine/io/Settings.h"

#include <cstdlib>
#include <sstream>

#include "engine/io/Files.h"

static std::string trimmed(const std::string& text) {
    auto first = text.find_first_not_of(" \t\r");
    // For " ab " first is 1 and the last kept character is at 2, so 2 - 1 + 1 = 2 characters
    // remain.
    return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

Settings& Settings::get() {
    static Settings settings;
    return settings;
}

void Settings::read() {
    std::string text = Files::get().getFileContent("settings.conf");
    // It may lie in a package that isn't mounted yet.
    read_ = !text.empty();
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);  // some editors mark UTF-8 so
    std::istringstream lines(std::move(text));
    for (std::string line; std::getline(lines, line);) {
        line = trimmed(line);
        auto equals = line.find('=');
        // "#" counts only at the start of a line: "a = b # c" keeps "b # c" as its value.
        if (line.empty() || line[0] == '#' || equals == std::string::npos) continue;
        // Only the first "=" splits, so "a = b=c" gives "b=c". A name that comes twice keeps its
        // last value.
        values_[trimmed(line.substr(0, equals))] = trimmed(line.substr(equals + 1));
    }
}

const std::string& Settings::text(const std::string& name) {
    static const std::string none;
    if (!read_) read();
    for (auto* values : {&overrides_, &values_})
        if (auto found = values->find(name); found != values->end()) return found->second;
    return none;
}

// An unset name or a text without leading digits gives 0.
int Settings::number(const std::string& name) { return std::atoi(text(name).c_str()); }

void Settings::set(const std::string& name, const std::string& value) {
    overrides_[name] = value;
    ++version_;
}

void Settings::reload() {
    ++version_;
    values_.clear();
    overrides_.clear();
    // The next text() then reads the file, not this call.
    read_ = false;
}
