#include "engine/io/Files.h"
#include "engine/script/Binder.h"

BIND(engine) {
    module.function<[] { return Files::get().writablePath(); }>("writablePath");
}
