#include "Classes/shop/activities/ActivityTable.h"

#include "Classes/core/player/Changes.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/shop/activities/ActivityManager.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/tipS.h"
#include "engine/io/Xml.h"

namespace {

constexpr Tags kWindow{1000};
constexpr Size kRow{600, 240};

std::vector<_activityData> readActivities() {
    std::vector<_activityData> activities;
    XmlTable table("table/aclist.xml");
    for (XmlRow row : table.root().child(0))
        activities.push_back({.ID = row.number("ID"),
                              .Type = row.number("Type"),
                              .bgPic = format("ui/activity/actableBg_%s.png", row.text("ID")),
                              .typePic = format("ui/activity/actype_%s.png", row.text("Type")),
                              .Click = row.text("Click"),
                              .Clicktable = row.text("Clicktable")});
    return activities;
}

void fillRow(Ui row, const _activityData& activity) {
    row.addSprite(activity.bgPic, row.middle());
    Ui type = row.addSprite(activity.typePic);
    type.at(type.middle().x, 200);
    row.addRedPoint({type.size().width, 200}).show(activity.red);
}

void rowTapped(const _activityData& activity, int index) {
    logLine("idx=====%d", index);
    if (activity.Click != "dailyPower" && activity.Click != "firstRecharge" && activity.Click != "mthRecharge")
        tipS::create("该活动已结束");
}

}  // namespace

ActivityTable::ActivityTable(int touchPriority) {
    setTouchPriority(CPopUIManager::getInstancePtr()->priorityForNext(touchPriority));
}

bool ActivityTable::init() {
    NativeInputManager::setTouchLayer(this, "popWindow");
    Ui window = showLayout("activityTable")[kWindow];
    if (!window) return false;
    closeOutside(window, Outside::Begins);
    const Size size(kRow.width, window.size().height - 40);
    list_ = {window, Rect(window.middle() - size.middle(), size), {.size = kRow}, &fillRow};
    list_.onTap(&rowTapped);
    activityMap = readActivities();
    initTableview();
    listen(this, kPlayerChanged, [this] { initTableview(); });
    return true;
}

void ActivityTable::initTableview() {
    updateActivityTableRed();
    list_.update(activityMap);
}

void ActivityTable::updateActivityTableRed() {
    for (_activityData& activity : activityMap)
        if (activity.Click == "dailyPower") activity.red = ActivityManager::getInstance()->updateDailyPowerRed();
}
