#pragma once

#include <rapidjson/document.h>

#include <algorithm>
#include <string>

#include "engine/base/Format.h"
#include "engine/io/Files.h"

// Reads figures' files, which may be cut, hostile or just careless: whatever is missing or of another kind reads as the
// given default.
namespace json {

using Value = rapidjson::Value;

inline bool read(const std::string& file, rapidjson::Document& document) {
    auto bytes = Files::get().read(file);
    if (!bytes) {
        logWarning("%s is missing", file);
        return false;
    }
    // Iterative, because deep nesting must not eat the stack.
    document.Parse<rapidjson::kParseIterativeFlag>(reinterpret_cast<const char*>(bytes->data()), bytes->size());
    if (!document.HasParseError() && document.IsObject()) return true;
    logWarning("%s is broken at byte %d", file, static_cast<int>(document.GetErrorOffset()));
    return false;
}

inline const Value& get(const Value& object, const char* key) {
    static const Value none;
    if (!object.IsObject()) return none;
    auto found = object.FindMember(key);
    return found == object.MemberEnd() ? none : found->value;
}

inline float number(const Value& value, float fallback = 0) {
    return value.IsNumber() ? static_cast<float>(std::clamp(value.GetDouble(), -1e6, 1e6)) : fallback;
}
inline float number(const Value& object, const char* key, float fallback) { return number(get(object, key), fallback); }

inline int integer(const Value& object, const char* key, int fallback) {
    return static_cast<int>(number(object, key, static_cast<float>(fallback)));
}

inline bool flag(const Value& object, const char* key, bool fallback) {
    const Value& value = get(object, key);
    return value.IsBool() ? value.GetBool() : fallback;
}

inline std::string text(const Value& value) {
    return value.IsString() ? std::string(value.GetString(), value.GetStringLength()) : std::string();
}
inline std::string text(const Value& object, const char* key) { return text(get(object, key)); }

// The elements of a list; none when it isn't one.
inline auto list(const Value& value) {
    static const Value none(rapidjson::kArrayType);
    return value.IsArray() ? value.GetArray() : none.GetArray();
}
inline auto list(const Value& object, const char* key) { return list(get(object, key)); }

// Name and value of the members of an object; none when it isn't one.
inline auto members(const Value& value) {
    static const Value none(rapidjson::kObjectType);
    return value.IsObject() ? value.GetObject() : none.GetObject();
}
inline auto members(const Value& object, const char* key) { return members(get(object, key)); }

}  // namespace json
