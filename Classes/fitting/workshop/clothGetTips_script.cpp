#include "Classes/fitting/workshop/clothGetTips.h"
#include "engine/script/Binder.h"

BIND(fitting) {
    module.type<clothGetTips>("clothGetTips", base<Layer>).function<[] { return clothGetTips::create(); }>("create");
}
