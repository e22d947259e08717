#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/script/ScriptEngine.h"

// What the courtyard's screens share.
namespace courtyard {

constexpr int kClosedPotItem = 100'656, kOpenPotItem = 100'657, kSproutItem = 100'664;

// The unique id of a piece of furniture tells whether it is a pot or its flower, and of which pot.
constexpr int potOf(int uniqueId) { return uniqueId % 10'000 / 100; }
constexpr bool isGardenId(int uniqueId, int from) {
    return uniqueId >= from && uniqueId < from + 10'000 && uniqueId % 100 < 40 && uniqueId % 10 < 4;
}

// Until a seed that takes `growth` seconds is ripe, by the server's clock; 0 once it is.
int secondsLeft(int plantTime, int growth);
// What harvesting it now costs: the full price at planting, nothing when it is ripe.
int advancePrice(int fullPrice, int secondsLeft, int growth);

// The answer of the script function "Global_NAME"; "0" when the call fails. It is logged under `loggedAs`, or its name.
std::string ask(const std::string& name, const std::vector<ScriptValue>& arguments = {},
                const char* loggedAs = nullptr);
int askNumber(const std::string& name, const std::vector<ScriptValue>& arguments = {}, const char* loggedAs = nullptr);

void report(std::string_view button);
void report(std::string_view button, int seedId);

}  // namespace courtyard
