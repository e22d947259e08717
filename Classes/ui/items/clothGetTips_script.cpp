#include "Classes/ui/items/clothGetTips.h"
#include "engine/script/Binder.h"

// Each page shows its own styles and buttons.
static void doNothing(clothGetTips&, Ref<Object>) {}

BIND(fitting) {
    module.type<clothGetTips>("clothGetTips", base<Layer>)
        .function<[] { return clothGetTips::create(); }>("create")
        .method<&clothGetTips::setClothId>("setClothId")
        .method<&clothGetTips::setItemId>("setItemId")
        .method<&clothGetTips::setClothVec>("setClothVec")
        .method<&clothGetTips::BtnGetByIndex>("BtnGetByIndex")
        .method<&clothGetTips::showClothGetTips>("showClothGetTips")
        .method<&clothGetTips::showClothInfoLayer>("showClothInfoLayer")
        .method<&clothGetTips::showClothGetLayer>("showClothGetLayer")
        .method<&clothGetTips::showShowItemGetLayer>("showShowItemGetLayer")
        .method<&doNothing>("showItemStyle", defaults<nullptr>)
        .method<&doNothing>("refreshButtonShow", defaults<nullptr>);
}
