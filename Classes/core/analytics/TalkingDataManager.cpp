#include "Classes/core/analytics/TalkingDataManager.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/analytics/Analytics.h"
#include "Classes/core/analytics/TalkingDataXML.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/util/Text.h"
#include "engine/io/Settings.h"
#include "engine/io/Xml.h"

// Of the content, else of the installation.
static std::string getTalkingDataID() {
    XmlTable config("table/gameConfig.xml");
    std::string id = config.root().child("TalkingDataID").text("ID");
    return id.empty() ? Settings::get().text("analytics.app") : id;
}

void TalkingDataManager::onGameStart() { analytics().onStart(getTalkingDataID(), "development environment"); }

void TalkingDataManager::onAccountLogin(int userId, const std::string& name, int level, int age,
                                        const std::string& server, int accountType, int gender) {
    analytics().setAccount({std::to_string(userId), name, server, level, age, accountType, gender});
}

void TalkingDataManager::onReward(double amount, const std::string& reason) { analytics().onReward(amount, reason); }

// "" for a mission that doesn't exist.
static std::string missionTitle(int gate, int mission, int type) {
    auto name = hooks().missionName(gate, mission, type);
    return name ? format("%d-%d (%s)", gate, mission, *name) : "";
}

void TalkingDataManager::onMissionBegin(int gate, int mission, int type) {
    if (auto title = missionTitle(gate, mission, type); !title.empty()) onMissionBeginLua(title);
}

void TalkingDataManager::onMissionCompleted(int gate, int mission, bool success, int type) {
    if (auto title = missionTitle(gate, mission, type); !title.empty()) onMissionCompletedLua(title, success);
}

void TalkingDataManager::onMissionBeginLua(const std::string& mission) { analytics().onMissionBegin(mission); }

void TalkingDataManager::onMissionCompletedLua(const std::string& mission, bool success) {
    if (success)
        analytics().onMissionCompleted(mission);
    else
        analytics().onMissionFailed(mission, "");
}

void TalkingDataManager::onCustomEvent(std::string_view eventId, std::string_view key, std::string_view value,
                                       bool mustExist) {
    bool complete = !eventId.empty() && !key.empty() && !value.empty();
    if (complete && mustExist && !TalkingDataXML::getInstance()->isValueExist(eventId, key, value))
        return logLine("onCustomEvent value not exist : (%s, %s, %s)", eventId, key, value);
    report(eventId, key, value, Formatted::None, {});
}

void TalkingDataManager::onCustomEventWithOnlyOne(std::string_view eventId, std::string_view key,
                                                  std::string_view value) {
    auto* data = commonDataManager::getInstance();
    if (int flag = TalkingDataXML::getInstance()->getCommonData(eventId, key, value)) {
        if (data->getCommonDataValue(flag) != 0) return;
        data->setCommonData(flag, 1);
    }
    onCustomEvent(eventId, key, value, true);
}

void TalkingDataManager::onCustomEventWithDirectParameter(const std::string& eventName, const std::string& keyName,
                                                          const std::string& valueName, std::string_view ids) {
    auto parts = split(ids, "/");
    if (parts.size() == 3 && TalkingDataXML::getInstance()->isValueExist(parts[0], parts[1], parts[2]))
        saveValueWithKey(eventName, keyName, valueName);
}

void TalkingDataManager::saveValueWithKey(const std::string& eventName, const std::string& key,
                                          const std::string& value) {
    analytics().onEvent(eventName, {{key, value}});
}

void TalkingDataManager::report(std::string_view eventId, std::string_view key, std::string_view value,
                                Formatted formatted, std::initializer_list<FormatArgument> arguments) {
    if (eventId.empty() || key.empty() || value.empty()) return logLine("eventId || key || value is NULL");
    auto* names = TalkingDataXML::getInstance();
    auto name = [&](std::string text, Formatted which) {
        return which == formatted ? formatWith(text, arguments) : text;
    };
    saveValueWithKey(name(names->getEventName(eventId), Formatted::EventId),
                     name(names->getKeyName(eventId, key), Formatted::Key),
                     name(names->getValueName(eventId, key, value), Formatted::Value));
}
