// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/app/CPanelProgress.h"
#include "Classes/app/CPanelRecoverTip.h"
#include "Classes/app/DownloadScene.h"
#include "engine/scene/Scene.h"

Scene* DownloadScene::scene() {
    PENDING();
    auto* scene = Scene::create();
    scene->setTag(kSceneTag);
    return scene;
}

void CPanelRecoverTip::setTotalSize(float) { PENDING(); }

void CPanelProgress::showDlg(bool) { PENDING(); }
void CPanelProgress::setTip(const std::string&) { PENDING(); }
