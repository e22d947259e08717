#pragma once

#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/Events.h"

// Named events between the features. Listeners are called at once, in the order in which they registered; then the
// scripts hear the event's name. Game code uses listen() and announce() of Events.h.
class GameEventListener : public Object, public CSingleton<GameEventListener> {
public:
    // Takes a member function: its object is the target, and the registration ends with it. For a lambda: listen().
    // A target has one registration for a name: a second one changes nothing. With a parameter the listener hears only
    // events that carry that object or none, and is given the parameter when the event has none.
    void addEventListener(const Method<Object*>& listener, std::string_view name, Object* param = nullptr);
    void listen(Object* owner, std::string_view name, const Method<Object*>& listener);
    bool checkMonitorExist(const Object* target, std::string_view name) const;
    void removeEventListener(const Object* target, std::string_view name);
    void removeObjectAllEventListener(const Object* target);

    void dispatcherEvent(std::string_view name, Object* object = nullptr);
    void tellListeners(std::string_view name, Object* object = nullptr);  // and not the scripts

    // Delivered at the start of the next frame. From any thread; objects only from the main thread.
    void postNotification(std::string_view name, Object* object = nullptr);
    void dispatcherEvents(float seconds = 0);  // delivers what waits now

private:
    struct Monitor {
        Method<Object*> listener;
        Weak<Object> param;
        bool hasParam = false;
        bool removed = false;  // during a delivery; erased when that ends
        bool owned = false;
        Weak<Object> owner;
        const class Node* node = nullptr;  // the owner, if it is one

        bool isFor(const Object* target) const {
            return !removed && (owned ? owner.get() : listener.getTarget()) == target;
        }
        bool isDead() const { return !listener || (owned && !owner); }
    };
    struct Posted {
        std::string name;
        Ref<Object> object;
    };
    std::vector<Monitor>& monitorsOf(std::string_view name);
    void forget(std::vector<Monitor>& monitors, const Object* target);
    void eraseRemoved();

    std::map<std::string, std::vector<Monitor>, std::less<>> monitors_;
    int deliveries_ = 0;  // under way, one inside the other
    bool someRemoved_ = false;
    std::mutex queueLock_;
    std::vector<Posted> queue_;
};
