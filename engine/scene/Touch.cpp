#include "engine/scene/Touch.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

Point Touch::getLocation() const { return director().toWindow(point_); }
Point Touch::getStartLocation() const { return director().toWindow(start_); }
Point Touch::getPreviousLocation() const { return director().toWindow(previous_); }

namespace {

struct Handler {
    TouchDelegate* delegate;
    Object* object;  // the delegate as an object, to keep it alive during its calls; null when it is none
    const Node* node;
    int priority;
    bool targeted;
    bool swallows;
    unsigned arrival;
    bool removed = false;
    std::set<unsigned> claimed;  // ids of touches
};

using HandlerList = std::vector<std::shared_ptr<Handler>>;

void sortByOrder(HandlerList& handlers) {
    struct Ranked {
        int order, drawn;  // read once: orders may come from overrides that look things up
        std::shared_ptr<Handler> handler;
    };
    std::vector<Ranked> ranked;
    for (auto& handler : handlers)
        ranked.push_back(
            {handler->delegate->getTouchOrder(), handler->node ? handler->node->getDrawOrder() : 0, handler});
    std::sort(ranked.begin(), ranked.end(), [](const Ranked& a, const Ranked& b) {
        return std::make_tuple(-a.order, a.handler->priority, -a.drawn, b.handler->arrival) <
               std::make_tuple(-b.order, b.handler->priority, -b.drawn, a.handler->arrival);
    });
    std::transform(ranked.begin(), ranked.end(), handlers.begin(), [](auto& entry) { return entry.handler; });
}

}  // namespace

struct TouchDispatcher::State {
    HandlerList handlers;
    unsigned arrivals = 0;
    // Touches whose rest nobody hears: their swallower has gone, or they began while touches were off.
    std::set<unsigned> dropped;

    std::shared_ptr<Handler> find(const TouchDelegate* delegate) const {
        for (auto& handler : handlers)
            if (handler->delegate == delegate) return handler;
        return nullptr;
    }
    void add(TouchDelegate* delegate, int priority, bool targeted, bool swallows) {
        if (!delegate) return;
        auto handler = find(delegate);
        if (!handler || handler->targeted != targeted) {
            remove(delegate);
            handler = std::make_shared<Handler>();
            handler->delegate = delegate;
            handler->object = dynamic_cast<Object*>(delegate);
            handler->node = dynamic_cast<Node*>(delegate);
            handler->targeted = targeted;
            handlers.push_back(handler);
        }
        handler->priority = priority;
        handler->swallows = swallows;
        handler->arrival = ++arrivals;
    }
    void remove(const TouchDelegate* delegate) {
        auto handler = find(delegate);
        if (!handler) return;
        handler->removed = true;
        if (handler->swallows) dropped.merge(handler->claimed);
        std::erase(handlers, handler);
    }
};

TouchDispatcher::TouchDispatcher() : state_(std::make_unique<State>()) {}
TouchDispatcher::~TouchDispatcher() = default;

TouchDelegate::~TouchDelegate() { director().getTouchDispatcher().remove(this); }

void TouchDispatcher::addTargeted(TouchDelegate* delegate, int priority, bool swallows) {
    state_->add(delegate, priority, true, swallows);
}
void TouchDispatcher::addStandard(TouchDelegate* delegate, int priority) {
    state_->add(delegate, priority, false, false);
}
void TouchDispatcher::remove(TouchDelegate* delegate) { state_->remove(delegate); }
bool TouchDispatcher::contains(const TouchDelegate* delegate) const { return state_->find(delegate) != nullptr; }

void TouchDispatcher::setPriority(TouchDelegate* delegate, int priority) {
    if (auto handler = state_->find(delegate)) handler->priority = priority;
}
void TouchDispatcher::setSwallows(TouchDelegate* delegate, bool swallows) {
    if (auto handler = state_->find(delegate)) handler->swallows = swallows;
}

static void tell(TouchDelegate* delegate, TouchDispatcher::Phase phase, Touch* touch) {
    switch (phase) {
        case TouchDispatcher::Phase::Moved: delegate->ccTouchMoved(touch); break;
        case TouchDispatcher::Phase::Ended: delegate->ccTouchEnded(touch); break;
        default: delegate->ccTouchCancelled(touch); break;
    }
}

static void tell(TouchDelegate* delegate, TouchDispatcher::Phase phase, const std::vector<Ref<Touch>>& touches) {
    switch (phase) {
        case TouchDispatcher::Phase::Began: delegate->ccTouchesBegan(touches); break;
        case TouchDispatcher::Phase::Moved: delegate->ccTouchesMoved(touches); break;
        case TouchDispatcher::Phase::Ended: delegate->ccTouchesEnded(touches); break;
        case TouchDispatcher::Phase::Cancelled: delegate->ccTouchesCancelled(touches); break;
    }
}

void TouchDispatcher::dispatch(Phase phase, const std::vector<Ref<Touch>>& touches) {
    bool begins = phase == Phase::Began, ends = phase == Phase::Ended || phase == Phase::Cancelled;
    if (!enabled_) {
        if (begins)
            for (const auto& touch : touches) state_->dropped.insert(touch->getId());
        if (!ends) return;
        phase = Phase::Cancelled;  // who claimed a touch before must not wait for its end
    }
    HandlerList handlers = state_->handlers;
    sortByOrder(handlers);

    std::vector<Ref<Touch>> open;  // not swallowed by any single-touch handler
    for (const auto& touch : touches) {
        unsigned id = touch->getId();
        bool swallowed = false;
        for (auto& handler : handlers) {
            if (!handler->targeted || handler->removed) continue;
            KeepAlive alive(handler->object);
            if (begins) {
                if (!handler->delegate->ccTouchBegan(touch)) continue;
                if (!handler->removed)
                    handler->claimed.insert(id);
                else if (handler->swallows)
                    state_->dropped.insert(id);
            } else {
                if (!handler->claimed.contains(id)) continue;
                if (ends) handler->claimed.erase(id);
                tell(handler->delegate, phase, touch);
            }
            if (handler->swallows) {
                swallowed = true;
                break;
            }
        }
        if (!swallowed && !state_->dropped.contains(id)) open.push_back(touch);
        if (ends) state_->dropped.erase(id);
    }
    if (open.empty()) return;

    for (auto& handler : handlers) {
        if (handler->targeted || handler->removed) continue;
        KeepAlive alive(handler->object);
        tell(handler->delegate, phase, open);
    }
}
