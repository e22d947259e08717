#include "Classes/HomeScene/home/popupRoomSetting.h"

#include "Classes/HomeScene/home/HomeViews.h"
#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/tables/XMLParser.h"
#include "engine/scene/Action.h"

bool popupRoomSetting::init() {
    const Ui holder = ui().addNode({320, 568}).tag(16'315).scale(0.2f).run(act::easeBackOut(act::scaleTo(0.3f, 1)));
    home::addQuestion(
        holder, text("popupRoomSetting_tip"), 220, [this] { cancel(); }, [this] { accept(); });
    return true;
}

void popupRoomSetting::accept() {
    home::report("House_19");
    if (auto* display = dynamic_cast<uiLayer*>(getParent())) display->discardChanges();
    close();
}

void popupRoomSetting::cancel() {
    home::report("House_20");
    close();
}
