#pragma once

#include <string_view>

#include "engine/base/Method.h"

// Hears a named event as long as the owner lives; a node hears nothing from leaving the stage until it is back. An
// owner has one listener for a name: a second one takes the place of the first.
//
//   listen(this, "ITEM_CHANGED", [this] { refresh(); });
//   listen(this, "TAKEOFF_CLOTH", method(this, &Figure::takeOff));  // may take the event's Object*
void listen(Object* owner, std::string_view name, const Method<Object*>& listener);

// Tells the listeners, then the scripts, at once.
void announce(std::string_view name, Object* object = nullptr);
