// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LogoutSteps.h"
#include "Classes/sdk/SDKManager.h"

static const AtLogout freeSDKManager(LogoutStep::SDKManager, &SDKManager::destoryInstance);

SDKManager* SDKManager::getInstance() {
    static SDKManager instance;
    return &instance;
}
void SDKManager::destoryInstance() { PENDING(); }
