#include "demo/play/Screens.h"

#include "Classes/navigation/CShopEnterProxy.h"
#include "Classes/shop/activities/ActivityTable.h"
#include "Classes/shop/activities/MthPayActivity.h"
#include "Classes/shop/activities/PowerActivity.h"
#include "engine/script/Binder.h"

namespace {

const Screens screens{
    {"shop-hub", [] { CShopEnterProxy::getInstancePtr()->openPanel(); }, "tap iconUI_backStepIcon"},
    {"sign-in", "script smgr:showView('CheckIn')", "tap outside"},
    {"daily-stamina", [] { PowerActivity::open(); }, "tap outside"},
    {"first-top-up", "script smgr:showModule('ActivityFstPay')", "tap outside"},
    {"monthly-top-up", "script smgr:showModule('ActivityMthPay')", "tap outside"},
    {"activity-list", [] { ActivityTable::open(-512); }, "tap outside"},
};

}  // namespace

// For the view "ActivityMthPay".
BIND(demo) {
    module.function<[] { MthPayActivity::open(); }>("openMthPayActivity");
}
