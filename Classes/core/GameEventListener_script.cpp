#include "Classes/core/GameEventListener.h"
#include "engine/script/Binder.h"

BIND(manual) {
    module.type<GameEventListener>("GameEventListener", base<Object>)
        .function<&GameEventListener::getInstance>("getInstance")
        .method<&GameEventListener::dispatcherEvent>("dispatcherEvent", defaults<nullptr>)
        .method<&GameEventListener::postNotification>("postNotification", defaults<nullptr>)
        .method<&GameEventListener::dispatcherEvents>("dispatcherEvents");
}
