#include "Classes/core/Pending.h"
#include "Classes/net/LoginScene.h"
#include "engine/scene/Scene.h"

Scene* LoginScene::scene() { PENDING(); return nullptr; }
LoginScene* LoginScene::getLoginScene() { return nullptr; }
bool LoginScene::init() { return true; }
void LoginScene::onEnter() {}
void LoginScene::onExit() {}
void LoginScene::showMainLayer() { PENDING(); }
void LoginScene::showCreateRoleLayer() { PENDING(); }
void LoginScene::setRandomName(const std::string&, bool) { PENDING(); }
void LoginScene::connectToGameServer() { PENDING(); }
