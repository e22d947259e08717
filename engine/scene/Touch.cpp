#include "engine/scene/Touch.h"

#include <algorithm>
#include <set>

#include "engine/scene/Director.h"

Point Touch::getLocation() const { return director().toWindow(point_); }
Point Touch::getStartLocation() const { return director().toWindow(start_); }
Point Touch::getPreviousLocation() const { return director().toWindow(previous_); }

namespace {

struct Handler {
    TouchDelegate* delegate;
    Object* object;  // the delegate as an object, to keep it alive during its calls; null when it is none
    int priority;
    bool targeted;
    bool swallows;
    unsigned arrival;
    bool removed = false;
    std::set<Touch*> claimed;
};

using HandlerList = std::vector<std::shared_ptr<Handler>>;

void sortByOrder(HandlerList& handlers) {
    // Read once: orders may come from overrides that look things up.
    std::vector<std::pair<int, std::shared_ptr<Handler>>> ranked;
    for (auto& handler : handlers) ranked.emplace_back(handler->delegate->getTouchOrder(), handler);
    std::sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) {
        if (a.first != b.first) return a.first > b.first;
        if (a.second->priority != b.second->priority) return a.second->priority < b.second->priority;
        return a.second->arrival > b.second->arrival;
    });
    std::transform(ranked.begin(), ranked.end(), handlers.begin(), [](auto& entry) { return entry.second; });
}

}  // namespace

struct TouchDispatcher::State {
    HandlerList handlers;
    unsigned arrivals = 0;

    std::shared_ptr<Handler> find(const TouchDelegate* delegate) const {
        for (auto& handler : handlers)
            if (handler->delegate == delegate) return handler;
        return nullptr;
    }
    void add(TouchDelegate* delegate, int priority, bool targeted, bool swallows) {
        remove(delegate);
        handlers.push_back(std::make_shared<Handler>(
            Handler{delegate, dynamic_cast<Object*>(delegate), priority, targeted, swallows, ++arrivals, false, {}}));
    }
    void remove(const TouchDelegate* delegate) {
        std::erase_if(handlers, [&](auto& handler) { return handler->delegate == delegate && (handler->removed = true); });
    }
};

TouchDispatcher::TouchDispatcher() : state_(std::make_unique<State>()) {}
TouchDispatcher::~TouchDispatcher() = default;

TouchDelegate::~TouchDelegate() { director().getTouchDispatcher().remove(this); }

void TouchDispatcher::addTargeted(TouchDelegate* delegate, int priority, bool swallows) {
    if (delegate) state_->add(delegate, priority, true, swallows);
}
void TouchDispatcher::addStandard(TouchDelegate* delegate, int priority) {
    if (delegate) state_->add(delegate, priority, false, false);
}
void TouchDispatcher::remove(TouchDelegate* delegate) { state_->remove(delegate); }
bool TouchDispatcher::contains(const TouchDelegate* delegate) const { return state_->find(delegate) != nullptr; }

void TouchDispatcher::setPriority(TouchDelegate* delegate, int priority) {
    if (auto handler = state_->find(delegate)) handler->priority = priority;
}
void TouchDispatcher::setSwallows(TouchDelegate* delegate, bool swallows) {
    if (auto handler = state_->find(delegate)) handler->swallows = swallows;
}

void TouchDispatcher::dispatch(Phase phase, const std::vector<Ref<Touch>>& touches) {
    if (!enabled_) return;
    HandlerList handlers = state_->handlers;
    sortByOrder(handlers);

    std::vector<Ref<Touch>> open;  // not swallowed by any single-touch handler
    for (const auto& touch : touches) {
        bool swallowed = false;
        for (auto& handler : handlers) {
            if (!handler->targeted || handler->removed) continue;
            KeepAlive alive(handler->object);
            if (phase == Phase::Began) {
                if (!handler->delegate->ccTouchBegan(touch)) continue;
                handler->claimed.insert(touch.get());
            } else {
                if (!handler->claimed.count(touch.get())) continue;
                if (phase != Phase::Moved) handler->claimed.erase(touch.get());
                switch (phase) {
                    case Phase::Moved: handler->delegate->ccTouchMoved(touch); break;
                    case Phase::Ended: handler->delegate->ccTouchEnded(touch); break;
                    default: handler->delegate->ccTouchCancelled(touch); break;
                }
            }
            if (handler->swallows) {
                swallowed = true;
                break;
            }
        }
        if (!swallowed) open.push_back(touch);
    }
    if (open.empty()) return;

    for (auto& handler : handlers) {
        if (handler->targeted || handler->removed) continue;
        KeepAlive alive(handler->object);
        switch (phase) {
            case Phase::Began: handler->delegate->ccTouchesBegan(open); break;
            case Phase::Moved: handler->delegate->ccTouchesMoved(open); break;
            case Phase::Ended: handler->delegate->ccTouchesEnded(open); break;
            case Phase::Cancelled: handler->delegate->ccTouchesCancelled(open); break;
        }
    }
}
