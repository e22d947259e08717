#include "Classes/shop/activities/CheckIn.h"
#include "engine/script/Binder.h"

BIND(shop) {
    module.type<CheckIn>("CheckIn", base<Layer>).function<[](int signDays, int signToday, int accuGot) {
        return CheckIn::create(signDays, signToday, accuGot);
    }>("create");
}
