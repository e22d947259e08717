/*
 * Lets scripts read a setting as text; the lambda returns a copy.
 */
#include "engine/io/Settings.h"
#include "engine/script/Binder.h"

BIND(engine) {
    module.function<[](const std::string& name) { return Settings::get().text(name); }>("setting");
}
