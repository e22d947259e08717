#include "Classes/shop/activities/ActivityPopup.h"

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/shop/activities/ActivityManager.h"
#include "Classes/shop/activities/ActivityTable.h"
#include "Classes/ui/nodes/CPopUIManager.h"

ActivityPopup::ActivityPopup(const Place& place, int touchPriority) : ModalPopup(place) {
    setTouchPriority(CPopUIManager::getInstancePtr()->priorityForNext(touchPriority));
}

bool ActivityPopup::showWindow(const std::string& layout, const Tags& window) {
    NativeInputManager::setTouchLayer(this, "popWindow");
    root_ = showLayout(layout);
    closeOutside(root_[window], Outside::Begins);
    return root_;
}

void ActivityPopup::tappedOutside(Touch*) {
    if (auto* list = ActivityTable::find()) list->initTableview();
    ActivityManager::getInstance()->showActivityRed();
    close();
}

void ActivityPopup::report(const char* button) { TalkingDataManager::onActivityEvent(button); }
