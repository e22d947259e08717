#pragma once

#include <string>

#include "engine/script/ScriptEngine.h"

class Layer;

// Tells the scripts which native layers take touches, so that their own views can heed them.
class NativeInputManager : public Object {
public:
    static void setHandler(ScriptFunction newHandler);  // gets {node = the layer, layer = the name}
    static void setTouchLayer(Layer* layer, const std::string& name);

private:
    static ScriptFunction handler;
};
