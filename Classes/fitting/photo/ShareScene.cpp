#include "Classes/fitting/photo/ShareScene.h"

#include <algorithm>
#include <filesystem>

#include "Classes/core/CommonUtils.h"
#include "Classes/core/nodes/CPopUIManager.h"
#include "Classes/core/player/MyTools.h"
#include "engine/base/Format.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/scene/Director.h"
#include "engine/script/ScriptEngine.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Menu.h"

constexpr int kPanel = 1000, kButtons = 1, kFrame = 2202;

std::string photoFile() { return format("ClothScreenShot%d.png", MyTools::GetInstance()->paizhaoIndex); }

ShareScene::ShareScene(int touchPriority) {
    setTouchPriority(std::min(touchPriority, CPopUIManager::getInstancePtr()->priorityForNext(touchPriority)));
    setTouchEnabled(true);
}

bool ShareScene::init() {
    Node* root = readLayout("photoShareUI");
    if (!root) return false;
    root->setAnchor(0, 0);
    root->setPosition(director().getVisibleOrigin().x, CommonUtils::getScreenOffsetY());
    addChild(root, 3, 1);
    frame_ = child(root, {kPanel, kFrame});
    auto* buttons = child<Menu>(root, {kPanel, kButtons});
    if (!buttons) return true;
    buttons->setTouchPriority(getTouchPriority() - 10);
    for (int tag = 1; tag <= buttons->getChildrenCount(); ++tag)
        if (auto* item = child<MenuItem>(buttons, tag))
            item->onClick(method(this, &ShareScene::isClientValidBtnClickHandler));
    return true;
}

bool ShareScene::ccTouchBegan(Touch* touch) {
    if (!frame_ || !frame_->contains(touch)) close();
    return true;
}

void ShareScene::close() {
    KeepAlive panel(this);
    Ref<Node> owner = pShare.get();
    removeFromParent();
    std::error_code missing;
    std::filesystem::remove(Files::get().writablePath() + photoFile(), missing);
    TextureCache::get().removeUnused();
    if (auto* photos = dynamic_cast<PhotoScreen*>(owner.get())) photos->SetPaizhaoMode(false);
    ++MyTools::GetInstance()->paizhaoIndex;
    ScriptEngine::get().runString("game:sendNotification(Notification.ShareSceneBack)");
}
