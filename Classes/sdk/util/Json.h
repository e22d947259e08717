#pragma once

#include <optional>
#include <string>

#include "engine/base/Values.h"

// JSON texts to and from the engine's containers. What the other side has no form for is left out: null, integers
// beyond 32 bits, other objects, and whatever lies more than 128 containers deep.
//
// `precision` is a number of decimals. Writing rounds every fraction to it. Reading leaves the root's own numbers as
// they are, rounds those of its children to it, and those further down to it and then to 2.
namespace velthars {

Object* jsonToObject(const char* json, int precision);   // a Dictionary, an Array, or else a plain Object
Dictionary* JsonToMap(const char* json, int precision);  // empty when it is anything else
Array* JsonToVec(const char* json, int precision);       // likewise
std::string mapToJson(const Dictionary* dictionary, int precision);
std::string vectorToJson(const Array* array, int precision);

// An integer of the root's own, however large: "" when it is anything else.
std::string digitsOf(const char* json, const char* key);

// Nothing without a dictionary, or when the member is no text.
std::optional<std::string> textOf(const Dictionary* dictionary, const std::string& key);

}  // namespace velthars
