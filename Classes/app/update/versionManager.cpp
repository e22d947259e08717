#include "Classes/app/update/versionManager.h"

#include "Classes/app/update/CHotUpdate.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/ui/commonSetting.h"
#include "engine/scene/Scene.h"

void versionManager::checkHotUpdate() {
    CHotUpdate::getInstancePtr()->setCallback(method(this, &versionManager::onHotUpdateCallback));
    CHotUpdate::getInstancePtr()->startUpdate("download_files.txt", director().getRunningScene());
}

void versionManager::onHotUpdateCallback(int result, int value) {
    if (result == 1)
        CHotUpdate::getInstancePtr()->askForRetry(value, method(this, &versionManager::checkHotUpdate));
    else if (!commonSetting::getCommonSetting())
        showVideoView();
}

void versionManager::showVideoView() {
    CHotUpdate::getInstancePtr()->setCallback({});  // a later repair isn't ours
    MyTools::playVideo("video.mp4");
    if (auto* scene = director().getRunningScene()) scene->setVisible(false);
}
