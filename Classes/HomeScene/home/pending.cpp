// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/HomeScene/home/houseKeeperDisplayLayer.h"
#include "Classes/HomeScene/home/houseKeeperScene.h"
#include "Classes/HomeScene/home/popupDooryardLayer.h"
#include "Classes/HomeScene/home/popupHomeMessageBoard.h"
#include "Classes/HomeScene/home/popupVisitHomeLayer.h"
#include "Classes/HomeScene/home/uiLayer.h"

void houseKeeperScene::refreshTitleAndName() { PENDING(); }

popupDooryardLayer* popupDooryardLayer::create() {
    PENDING();
    return nullptr;
}
void popupDooryardLayer::addDooryardInfo(const HOMEINFO&) { PENDING(); }
void popupDooryardLayer::resetRoomName(int, const std::string&) { PENDING(); }
void popupDooryardLayer::refreshView() { PENDING(); }

void popupHomeMessageBoard::refreshView(const std::vector<int>&, const std::vector<std::string>&,
                                        const std::vector<int>&) {
    PENDING();
}
void popupHomeMessageBoard::refreshmbTableOneCell(int) { PENDING(); }

popupVisitHomeLayer* popupVisitHomeLayer::create() {
    PENDING();
    return nullptr;
}
popupVisitHomeLayer* popupVisitHomeLayer::getPopupVisitHomeLayer() {
    PENDING();
    return nullptr;
}
void popupVisitHomeLayer::addPopupVisitHomeLayer() { PENDING(); }
void popupVisitHomeLayer::refreshFriendHomeNum(const std::vector<int>&, const std::vector<int>&) { PENDING(); }
void popupVisitHomeLayer::refreshFTableOneCell(int) { PENDING(); }
void popupVisitHomeLayer::visitTargetRandomFriendRoom(int) { PENDING(); }

void uiLayer::refreshRoomName() { PENDING(); }
void uiLayer::refreshRoomPopularity(bool) { PENDING(); }
void uiLayer::saveFurnitureSuccess() { PENDING(); }
void uiLayer::beginPlace() { PENDING(); }

uiLayer* uiLayer::create() {
    PENDING();
    return nullptr;
}
void uiLayer::setRoomScene(virtualHelloWorld*) { PENDING(); }
void uiLayer::openGuangGuangLayer(Object*) { PENDING(); }
void uiLayer::backToMainScene(Object*) { PENDING(); }
void uiLayer::recoverFurniturePlace() { PENDING(); }
void uiLayer::showButtonsHiddenByGuide() { PENDING(); }
int uiLayer::judgeCreateSelectFurnitureTable() {
    PENDING();
    return 0;
}

void popupVisitHomeLayer::removePopupVisitHomeLayer() { PENDING(); }
void uiLayer::addPopularity(Object*) { PENDING(); }

houseKeeperDisplayLayer* houseKeeperDisplayLayer::createHouseKeeperDisplayLayer(int) {
    PENDING();
    return nullptr;
}
void uiLayer::showChatBtn(bool) { PENDING(); }
void uiLayer::showChatRedSprite(bool) { PENDING(); }
