#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Method.h"

// Named notices inside the platform layer's users, delivered at once. (The game has an event bus of its own.)
class NotificationCenter {
public:
    static NotificationCenter& get();

    void observe(std::string_view name, const Method<Object*>& observer);
    void stopObserving(std::string_view name, const Object* target);
    void post(std::string_view name, Object* payload = nullptr);

private:
    struct Entry {
        std::string name;
        Method<Object*> observer;
    };
    std::vector<Entry> entries_;
};
