#pragma once

#include "engine/scene/Touch.h"
#include "engine/script/Binder.h"

// Binds a class's touch handlers. Scripts may hand over an event behind the touch, which no handler needs.
template <class T>
lua::Type<T> withTouchHandlers(lua::Type<T> type) {
    constexpr auto began = [](T& self, Touch& touch, Object*) { return self.ccTouchBegan(&touch); };
    constexpr auto moved = [](T& self, Touch& touch, Object*) { self.ccTouchMoved(&touch); };
    constexpr auto ended = [](T& self, Touch& touch, Object*) { self.ccTouchEnded(&touch); };
    return type.template method<began>("ccTouchBegan", defaults<nullptr>)
        .template method<moved>("ccTouchMoved", defaults<nullptr>)
        .template method<ended>("ccTouchEnded", defaults<nullptr>);
}
