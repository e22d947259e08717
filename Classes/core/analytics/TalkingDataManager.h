#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Format.h"

// What players do, reported to the analytics service. Nearly every button has an id of three parts:
//   TalkingDataManager::onCustomEvent("System_Shop", "Shop_TouchEvent", "Shop_3");
class TalkingDataManager {
public:
    static void onGameStart();  // before any other report
    static void onAccountLogin(int userId, const std::string& name, int level, int age, const std::string& server,
                               int accountType, int gender);
    static void onReward(double amount, const std::string& reason);

    // Nothing happens for a mission that doesn't exist.
    static void onMissionBegin(int gate, int mission, int type);
    static void onMissionCompleted(int gate, int mission, bool success, int type);
    static void onMissionBeginLua(const std::string& mission);
    static void onMissionCompletedLua(const std::string& mission, bool success);

    // With mustExist, an id that the table lacks is only logged.
    static void onCustomEvent(std::string_view eventId, std::string_view key, std::string_view value,
                              bool mustExist = true);
    // Of the hub's buttons and those of the currency bar: "MainUI_3".
    static void onMainUIEvent(std::string_view value) { onCustomEvent("System_MainUI", "MainUI_TouchEvent", value); }
    // Of other buttons that lie in more than one feature.
    static void onHouseEvent(std::string_view value) { onCustomEvent("System_House", "DHouse_TouchEvent", value); }
    static void onArenaEvent(std::string_view value) { onCustomEvent("System_Arena", "Arena_TouchEvent", value); }
    static void onLoginEvent(std::string_view value) { onCustomEvent("System_Login", "Login_TouchEvent", value); }
    static void onActivityEvent(std::string_view value) {
        onCustomEvent("System_Activity", "Activity_TouchEvent", value);
    }
    static void onGuideEvent(std::string_view value) { onCustomEvent("System_Guide", "Guide_TouchEvent", value); }
    static void onGuideEventOnce(std::string_view value) {
        onCustomEventWithOnlyOne("System_Guide", "Guide_TouchEvent", value);
    }
    // Once for each player, where the table names a flag for it.
    static void onCustomEventWithOnlyOne(std::string_view eventId, std::string_view key, std::string_view value);

    // One of the three reported names is a format for the arguments.
    template <class... Args>
    static void onCustomEventWithMultParameter(std::string_view eventId, std::string_view key, std::string_view value,
                                               const Args&... args) {
        report(eventId, key, value, Formatted::Value, {FormatArgument(args)...});
    }
    template <class... Args>
    static void onCustomEventWithMultParameterAtKey(std::string_view eventId, std::string_view key,
                                                    std::string_view value, const Args&... args) {
        report(eventId, key, value, Formatted::Key, {FormatArgument(args)...});
    }
    template <class... Args>
    static void onCustomEventWithMultParameterAtEventId(std::string_view eventId, std::string_view key,
                                                        std::string_view value, const Args&... args) {
        report(eventId, key, value, Formatted::EventId, {FormatArgument(args)...});
    }

    // Reports the names as they are, if the table has the ids "EVENT/KEY/VALUE".
    static void onCustomEventWithDirectParameter(const std::string& eventName, const std::string& keyName,
                                                 const std::string& valueName, std::string_view ids);
    static void saveValueWithKey(const std::string& eventName, const std::string& key, const std::string& value);

private:
    enum class Formatted { None, EventId, Key, Value };
    static void report(std::string_view eventId, std::string_view key, std::string_view value, Formatted formatted,
                       std::initializer_list<FormatArgument> arguments);
};
