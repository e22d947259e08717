#include "Classes/HomeScene/courtyard/CourtyardRules.h"

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/scripts/PublicSendLuaData.h"
#include "Classes/core/util/CCommonStringFunction.h"
#include "Classes/core/util/Clock.h"
#include "Classes/core/util/Numbers.h"

namespace courtyard {

int secondsLeft(int plantTime, int growth) {
    return std::max(fromServer(int64_t{plantTime} + growth - time_get_current_time_with_server_long()), 0);
}

int advancePrice(int fullPrice, int secondsLeft, int growth) {
    return growth > 0 ? fromServer((int64_t{fullPrice} * secondsLeft + growth - 1) / growth) : 0;
}

std::string ask(const std::string& name, const std::vector<ScriptValue>& arguments, const char* loggedAs) {
    std::string answer = PublicSendLuaData::getInstance()->callLuaFuncParReturn("Global_" + name, arguments);
    logLine("%s for lua : %s", loggedAs ? loggedAs : name.c_str(), answer);
    return answer;
}

int askNumber(const std::string& name, const std::vector<ScriptValue>& arguments, const char* loggedAs) {
    return CCommonStringFunction::stringToInt(ask(name, arguments, loggedAs));
}

void report(std::string_view button) {
    TalkingDataManager::onCustomEvent("System_Courtyard", "Courtyard_TouchEvent", button);
}

void report(std::string_view button, int seedId) {
    TalkingDataManager::onCustomEventWithMultParameter("System_Courtyard", "Courtyard_TouchEvent", button, seedId);
}

}  // namespace courtyard
