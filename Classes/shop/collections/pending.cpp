// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/shop/collections/CPanelHandBookBack.h"

static const AtLogout freeCAchieveProxy(LogoutStep::CAchieveProxy, &CAchieveProxy::destoryInstance);
static const AtLogout freeCHandBookProxy(LogoutStep::CHandBookProxy, &CHandBookProxy::destoryInstance);
static const AtLogout freeCHandBookBackProxy(LogoutStep::CHandBookBackProxy, &CHandBookBackProxy::destoryInstance);
static const AfterLogin fetch(LoginStep::CHandBookProxy, [] { CHandBookProxy::getInstance()->sendGetHandBookInfo(); });
static const OnCommonData achievements(COMMON_DATA_ACHIEVE, [] {
    CAchieveProxy::getInstancePtr()->autoOpen();
    for (int kind = 1; kind <= 6; ++kind) CAchieveProxy::getInstancePtr()->setProgressInfo(kind);
});
static const OnCommonData handbook(COMMON_DATA_HANDBOOK, [] {
    CHandBookProxy::getInstancePtr()->updataState();
    CHandBookProxy::getInstancePtr()->autoOpen();
});

void CAchieveProxy::setProgressInfo(int) { PENDING(); }
void CAchieveProxy::openUI(Node*, int) { PENDING(); }
void CAchieveProxy::autoOpen() { PENDING(); }
bool CAchieveProxy::hasRewradAchieve() const {
    PENDING();
    return false;
}
void CAchieveProxy::sendGetAchieveInfo() { PENDING(); }
bool CAchieveProxy::popAchieves() {
    PENDING();
    return false;
}

void CHandBookBackProxy::openPanel(Node*) { PENDING(); }

void CHandBookProxy::sendGetHandBookInfo() { PENDING(); }
void CHandBookProxy::updataState() { PENDING(); }
void CHandBookProxy::autoOpen() { PENDING(); }
void CHandBookProxy::openPanelByID(Node*, int) { PENDING(); }
bool CHandBookProxy::hasRewardHandBook() const {
    PENDING();
    return false;
}

void CPanelHandBookBack::selAchievePage() { PENDING(); }
