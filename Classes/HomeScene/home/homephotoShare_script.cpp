#include "Classes/HomeScene/home/homephotoShare.h"
#include "engine/script/Binder.h"

BIND(home) { module.type<homephotoShare>("homephotoShare", base<Layer>).function<&homephotoShare::create>("create"); }
