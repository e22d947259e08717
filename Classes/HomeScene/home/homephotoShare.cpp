#include "Classes/HomeScene/home/homephotoShare.h"

#include "Classes/room/SceneFlow.h"
#include "Classes/ui/tipS.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace {
constexpr int kControls = 1000, kPhoto = 1, kVideo = 2, kGroupPhoto = 3, kPoses = 2000, kFrame = 2000;

bool savePhotoOfScene() {
    auto* photo = RenderTexture::create(640, static_cast<int>(screenTop() - screenBottom()));
    Scene* scene = director().getRunningScene();
    if (!photo || !scene) return false;
    scene->setPosition(0, -screenOffset());
    photo->begin({0, 0, 0, 0});
    photo->visit(scene);
    photo->end();
    scene->setPosition(0, 0);
    return savePhoto(photo);
}
}  // namespace

homephotoShare::homephotoShare(int touchPriority) {
    setTouchPriority(touchPriority);
    setModal(true);
}

bool homephotoShare::init() {
    const Point corner(director().getVisibleOrigin().x, screenOffset());
    const Ui root = Ui(this).addLayout("photoUI", corner).anchor(0, 0).z(3).tag(1);
    controls_ = root[kControls];
    controls_[kPhoto].onTap([this] { ScreenShoot(); });
    for (int tag : {kVideo, kGroupPhoto}) controls_[tag].onTap([] { tipS::create("功能暂未开放"); });
    controls_[kPoses].hide();
    photoFrame_ = root[kFrame].stretch();

    backItem_ = Ui(this).addMenu().addItem("ui/iconUI/iconUI_backStepIcon.png").onTap([this] { back(); });
    backItem_.at(backItem_.middle().x, screenTop() - backItem_.middle().y);
    SetPaizhaoMode(false);
    return root;
}

void homephotoShare::SetPaizhaoMode(bool taking) {
    controls_.show(!taking);
    backItem_.show(!taking);
    photoFrame_.show(taking);
}

void homephotoShare::ScreenShoot() {
    SetPaizhaoMode(true);
    auto* panel = savePhotoOfScene() ? ShareScene::create(-384) : nullptr;
    if (!panel) return SetPaizhaoMode(false);
    addChild(panel, 110);
    panel->initWithNode(this);
}

void homephotoShare::back() {
    const KeepAlive alive(this);
    removeFromParent();
    SceneFlow::showPublicUI();
}
