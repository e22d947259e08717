#include "Classes/social/couples/CPManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"

CPManager* CPManager::getInstance() {
    static CPManager instance;
    return &instance;
}

CP_FRIEND_INFO* CPManager::getCpFriendInfoById(int userId) {
    auto last = std::find_if(candidates_.rbegin(), candidates_.rend(),
                             [&](const CP_FRIEND_INFO& one) { return one.userId == userId; });
    return last == candidates_.rend() ? nullptr : &*last;
}

void CPManager::clearReqUserList(int mode) {
    constexpr int kAll = 0, kAnswered = 1;
    auto answered = std::clamp<std::ptrdiff_t>(answeredProposals, 0, std::ssize(proposals_));
    if (mode == kAll) proposals_.clear();
    if (mode == kAnswered) proposals_.erase(proposals_.begin(), proposals_.begin() + answered);
}

// Sex and clothes aren't part of an answer.
void CPManager::setDealReqUser(const REQ_CP_USERINFO& answer) {
    DealReqUser.state = answer.state;
    DealReqUser.userId = answer.userId;
    DealReqUser.nick = answer.nick;
    DealReqUser.messageId = answer.messageId;
}

void CPManager::showCpLayer(int type) {
    LayerType = type;
    ScriptEngine::get().runString("game:getModel(\"CPModel\"):creatCpLayer()");
}

void CPManager::removeCpLayer() {
    constexpr int kCoupleView = 479;
    if (auto* view = sceneChild(kCoupleView)) view->removeFromParent();
}

void CPManager::showTips(int number) {
    ScriptEngine::get().runString(format("game:getModel(\"CPModel\"):showTips(%d)", number));
}
