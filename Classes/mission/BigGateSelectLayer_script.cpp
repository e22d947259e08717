#include "Classes/mission/BigGateSelectLayer.h"
#include "engine/script/Binder.h"

BIND(mission) {
    module.type<BigGateSelectLayer>("BigGateSelectLayer", base<Layer>)
        .function<&BigGateSelectLayer::createBigGateSelectLayer>("createBigGateSelectLayer", defaults<false>);
}
