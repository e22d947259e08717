#include "Classes/core/scripts/NativeInputManager.h"

#include "engine/scene/Layer.h"
#include "engine/script/Binder.h"

ScriptFunction NativeInputManager::handler;

void NativeInputManager::setHandler(ScriptFunction newHandler) { handler = std::move(newHandler); }

void NativeInputManager::setTouchLayer(Layer* layer, const std::string& name) {
    if (!handler || !layer) return;
    auto* values = Dictionary::create();
    values->set("node", layer);
    values->set("layer", String::create(name));
    handler({values});
}

BIND(app) {
    module.type<NativeInputManager>("NativeInputManager", base<Object>)
        .function<&NativeInputManager::setHandler>("setHandler")
        .function<&NativeInputManager::setTouchLayer>("setTouchLayer");
}
