#include "Classes/core/GameEventListener.h"

#include <algorithm>
#include <utility>

#include "engine/base/Platform.h"
#include "engine/scene/Node.h"
#include "engine/script/ScriptEngine.h"

void listen(Object* owner, std::string_view name, const Method<Object*>& listener) {
    GameEventListener::getInstance()->listen(owner, name, listener);
}
void announce(std::string_view name, Object* object) {
    GameEventListener::getInstance()->dispatcherEvent(name, object);
}

std::vector<GameEventListener::Monitor>& GameEventListener::monitorsOf(std::string_view name) {
    auto monitors = monitors_.find(name);
    if (monitors == monitors_.end()) monitors = monitors_.emplace(name, std::vector<Monitor>()).first;
    return monitors->second;
}

void GameEventListener::addEventListener(const Method<Object*>& listener, std::string_view name, Object* param) {
    if (!listener || checkMonitorExist(listener.getTarget(), name)) return;
    monitorsOf(name).push_back({listener, param, param != nullptr});
}

void GameEventListener::listen(Object* owner, std::string_view name, const Method<Object*>& listener) {
    if (!owner) return;
    auto& monitors = monitorsOf(name);
    for (auto& monitor : monitors)
        if (monitor.isFor(owner) || monitor.isDead()) monitor.removed = someRemoved_ = true;
    monitors.push_back({.listener = listener, .owned = true, .owner = owner, .node = dynamic_cast<Node*>(owner)});
    if (!deliveries_) eraseRemoved();
}

bool GameEventListener::checkMonitorExist(const Object* target, std::string_view name) const {
    auto monitors = monitors_.find(name);
    return target && monitors != monitors_.end() &&
           std::ranges::any_of(monitors->second, [&](const Monitor& monitor) { return monitor.isFor(target); });
}

void GameEventListener::removeEventListener(const Object* target, std::string_view name) {
    auto monitors = monitors_.find(name);
    if (monitors != monitors_.end()) forget(monitors->second, target);
    if (!deliveries_) eraseRemoved();
}

void GameEventListener::removeObjectAllEventListener(const Object* target) {
    for (auto& [name, monitors] : monitors_) forget(monitors, target);
    if (!deliveries_) eraseRemoved();
}

void GameEventListener::forget(std::vector<Monitor>& monitors, const Object* target) {
    if (!target) return;
    for (auto& monitor : monitors)
        if (monitor.isFor(target)) monitor.removed = someRemoved_ = true;
}

void GameEventListener::eraseRemoved() {
    if (!std::exchange(someRemoved_, false)) return;
    for (auto& [name, monitors] : monitors_)
        std::erase_if(monitors, [](const Monitor& monitor) { return monitor.removed; });
}

void GameEventListener::tellListeners(std::string_view name, Object* object) {
    KeepAlive alive(object);
    ++deliveries_;
    if (auto found = monitors_.find(name); found != monitors_.end()) {
        // Listeners may add and remove registrations: the list can move, but doesn't shrink, and what comes during this
        // event waits for the next.
        auto& monitors = found->second;
        for (std::size_t i = 0, count = monitors.size(); i < count; ++i) {
            const Monitor& monitor = monitors[i];
            if (monitor.isDead()) monitors[i].removed = someRemoved_ = true;
            if (monitor.removed || (monitor.hasParam && object && monitor.param != object)) continue;
            if (monitor.node && monitor.node->hasLeftStage()) continue;
            KeepAlive owner(monitor.owner);
            monitor.listener(object ? object : monitor.param.get());
        }
    }
    if (--deliveries_ == 0) eraseRemoved();
}

void GameEventListener::dispatcherEvent(std::string_view name, Object* object) {
    tellListeners(name, object);
    static std::vector<ScriptValue> arguments{""};  // keeps its room: figures that only stand there send events too
    arguments.front().text = name;
    ScriptEngine::get().callGlobal("emgr:dispatch", arguments);
}

void GameEventListener::postNotification(std::string_view name, Object* object) {
    std::lock_guard lock(queueLock_);
    queue_.push_back({std::string(name), object});
    if (queue_.size() == 1) runOnMainThread([] { getInstance()->dispatcherEvents(); });
}

void GameEventListener::dispatcherEvents(float) {
    for (;;) {
        std::vector<Posted> posted;
        {
            std::lock_guard lock(queueLock_);
            posted.swap(queue_);
        }
        if (posted.empty()) return;
        for (const auto& event : posted) dispatcherEvent(event.name, event.object);
    }
}
