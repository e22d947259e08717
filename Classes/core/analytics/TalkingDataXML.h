#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/core/CSingleton.h"

struct TalkingData_Value {
    std::string value, name;
    int commonData = 0;  // the flag of an event that is reported once for each player
};
struct TalkingData_Key {
    std::string key, name;
    std::vector<TalkingData_Value> values;
};
struct TalkingData_Event {
    std::string eventId, name;
    std::vector<TalkingData_Key> keys;
};

// The names under which the game's analytics ids are reported, from "table/talkingData.xml". An id without a row is its
// own name.
class TalkingDataXML : public CSingleton<TalkingDataXML> {
public:
    TalkingDataXML() { readXML(); }
    void readXML();

    const TalkingData_Event* getEvent(std::string_view eventId) const;
    const TalkingData_Key* getKey(std::string_view eventId, std::string_view key) const;
    const TalkingData_Value* getValue(std::string_view eventId, std::string_view key, std::string_view value) const;
    bool isEventExist(std::string_view eventId) const { return getEvent(eventId); }
    bool isKeyExist(std::string_view eventId, std::string_view key) const { return getKey(eventId, key); }
    bool isValueExist(std::string_view eventId, std::string_view key, std::string_view value) const {
        return getValue(eventId, key, value);
    }

    std::string getEventName(std::string_view eventId) const;
    std::string getKeyName(std::string_view eventId, std::string_view key) const;
    std::string getValueName(std::string_view eventId, std::string_view key, std::string_view value) const;
    int getCommonData(std::string_view eventId, std::string_view key, std::string_view value) const;

private:
    std::vector<TalkingData_Event> events_;
};
