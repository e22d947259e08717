#include "engine/base/NotificationCenter.h"

NotificationCenter& NotificationCenter::get() {
    static NotificationCenter center;
    return center;
}

void NotificationCenter::observe(std::string_view name, const Method<Object*>& observer) {
    entries_.push_back({std::string(name), observer});
}

void NotificationCenter::stopObserving(std::string_view name, const Object* target) {
    std::erase_if(entries_, [&](const Entry& entry) {
        return !entry.observer || (entry.name == name && entry.observer.getTarget() == target);
    });
}

void NotificationCenter::post(std::string_view name, Object* payload) {
    auto entries = entries_;  // observers may come and go meanwhile
    for (const auto& entry : entries)
        if (entry.name == name) entry.observer(payload);
}
