// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/shop/activities/FstPayActivity.h"
#include "Classes/shop/activities/PowerActivity.h"

FstPayActivity* FstPayActivity::create(int) {
    PENDING();
    return nullptr;
}

PowerActivity* PowerActivity::create(int) {
    PENDING();
    return nullptr;
}
void PowerActivity::setPowerInfo(int, int, int) { PENDING(); }
