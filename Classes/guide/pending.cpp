// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/guide/NoviceGuideManager.h"
#include "Classes/guide/SystemNoticeManager.h"

NoviceGuideManager* NoviceGuideManager::getInstance() {
    static NoviceGuideManager instance;
    return &instance;
}
int NoviceGuideManager::getLocalModelCheckPoint(int) const {
    PENDING();
    return 0;
}
int NoviceGuideManager::getLocalCheckPoint() const {
    PENDING();
    return 0;
}
void NoviceGuideManager::showUnlockTip(Node*) { PENDING(); }
double NoviceGuideManager::getSmallCheckPoint() const {
    PENDING();
    return 0;
}

SystemNoticeManager* SystemNoticeManager::getInstance() {
    static SystemNoticeManager instance;
    return &instance;
}
void SystemNoticeManager::destoryInstance() { PENDING(); }
void SystemNoticeManager::resetNeedShow() { PENDING(); }
void SystemNoticeManager::checkShowBoard() { PENDING(); }
