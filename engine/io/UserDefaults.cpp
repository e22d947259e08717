/*
 * Keeps a map of texts in memory and mirrors it in one JSON file. The getters read only the map,
 * while setString() and remove() change it and have save() write the whole of it. Integers and
 * booleans are stored as texts and converted when read. saved_ remembers whether the last write
 * succeeded, so that a failed one can be repeated.
 */
#include "engine/io/UserDefaults.h"

#include <rapidjson/document.h>
#include <rapidjson/prettywriter.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/io/Files.h"

static std::string storePath() { return Files::get().writablePath() + "UserDefaults.json"; }

static void setAside(const std::string& path) {
    std::string aside;
    // Takes the first free number: with ".unreadable1" present, the file becomes ".unreadable2",
    // and earlier ones stay.
    for (int i = 1; std::filesystem::exists(aside = path + ".unreadable" + std::to_string(i)); ++i) {
    }
    std::error_code failed;
    std::filesystem::rename(path, aside, failed);
    logWarning("%s can't be read and is now %s", path, aside);
}

UserDefaults& UserDefaults::get() {
    static UserDefaults defaults;
    return defaults;
}

void UserDefaults::reload() {
    values_.clear();
    saved_ = true;
    std::string path = storePath();
    std::error_code missing;
    // Without a file, as on a first start, the map just stays empty.
    if (!std::filesystem::exists(path, missing)) return;
    std::string text = Files::get().getFileContent(path);
    rapidjson::Document stored;
    // The iterative parser keeps deeply nested input from using up the call stack.
    stored.Parse<rapidjson::kParseIterativeFlag>(text.data(), text.size());
    if (stored.HasParseError() || !stored.IsObject()) return setAside(path);
    // Values that aren't strings are passed over, so they are gone from the file after the next
    // save().
    for (const auto& entry : stored.GetObject())
        if (entry.value.IsString())
            values_.insert_or_assign({entry.name.GetString(), entry.name.GetStringLength()},
                                     std::string(entry.value.GetString(), entry.value.GetStringLength()));
}

void UserDefaults::save() {
    rapidjson::StringBuffer text;
    rapidjson::PrettyWriter writer(text);
    writer.StartObject();
    for (const auto& [key, value] : values_) {
        // Explicit lengths keep keys and values whole even when they hold a zero byte.
        writer.Key(key.data(), static_cast<rapidjson::SizeType>(key.size()));
        writer.String(value.data(), static_cast<rapidjson::SizeType>(value.size()));
    }
    writer.EndObject();
    saved_ = Files::get().write(storePath(), {text.GetString(), text.GetSize()}, Files::Readers::Owner);
}

std::string UserDefaults::getString(const std::string& key, const std::string& fallback) const {
    auto found = values_.find(key);
    return found == values_.end() ? fallback : found->second;
}

int UserDefaults::getInteger(const std::string& key, int fallback) const {
    auto found = values_.find(key);
    // The fallback is for a missing key only; a stored "abc" reads as 0.
    return found == values_.end() ? fallback : std::atoi(found->second.c_str());
}

bool UserDefaults::getBool(const std::string& key, bool fallback) const {
    auto found = values_.find(key);
    // Only the exact text "true" counts, so a stored "1" is false.
    return found == values_.end() ? fallback : found->second == "true";
}

void UserDefaults::setString(const std::string& key, const std::string& value) {
    auto [entry, added] = values_.try_emplace(key, value);
    // An unchanged value costs no write, unless the last save failed: then setting the same value
    // again is what retries it.
    if (!added && entry->second == value && saved_) return;
    entry->second = value;
    save();
}

void UserDefaults::remove(const std::string& key) {
    // erase() answers 0 for an unknown key, and the file is left alone.
    if (values_.erase(key)) save();
}
