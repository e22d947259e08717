#include "Classes/core/analytics/TalkingDataXML.h"

#include <algorithm>

#include "Classes/core/LogoutSteps.h"
#include "engine/io/Xml.h"

static const AtLogout freeNames(LogoutStep::TalkingDataXML, &TalkingDataXML::destoryInstance);

void TalkingDataXML::readXML() {
    events_.clear();
    XmlTable table("table/talkingData.xml");
    for (XmlRow event : table.root()) {
        auto& keys = events_.emplace_back(TalkingData_Event{event.text("eventId"), event.text("name"), {}}).keys;
        for (XmlRow key : event) {
            auto& values = keys.emplace_back(TalkingData_Key{key.text("key"), key.text("name"), {}}).values;
            for (XmlRow value : key)
                values.push_back({value.text("value"), value.text("name"), value.number("commonData")});
        }
    }
}

template <class Record>
static const Record* find(const std::vector<Record>& records, std::string_view id, std::string Record::*field) {
    auto record = std::ranges::find(records, id, field);
    return record == records.end() ? nullptr : &*record;
}

const TalkingData_Event* TalkingDataXML::getEvent(std::string_view eventId) const {
    return find(events_, eventId, &TalkingData_Event::eventId);
}

const TalkingData_Key* TalkingDataXML::getKey(std::string_view eventId, std::string_view key) const {
    auto* event = getEvent(eventId);
    return event ? find(event->keys, key, &TalkingData_Key::key) : nullptr;
}

const TalkingData_Value* TalkingDataXML::getValue(std::string_view eventId, std::string_view key,
                                                  std::string_view value) const {
    auto* found = getKey(eventId, key);
    return found ? find(found->values, value, &TalkingData_Value::value) : nullptr;
}

std::string TalkingDataXML::getEventName(std::string_view eventId) const {
    auto* event = getEvent(eventId);
    return event ? event->name : std::string(eventId);
}

std::string TalkingDataXML::getKeyName(std::string_view eventId, std::string_view key) const {
    auto* found = getKey(eventId, key);
    return found ? found->name : std::string(key);
}

std::string TalkingDataXML::getValueName(std::string_view eventId, std::string_view key, std::string_view value) const {
    auto* found = getValue(eventId, key, value);
    return found ? found->name : std::string(value);
}

int TalkingDataXML::getCommonData(std::string_view eventId, std::string_view key, std::string_view value) const {
    auto* found = getValue(eventId, key, value);
    return found ? found->commonData : 0;
}
