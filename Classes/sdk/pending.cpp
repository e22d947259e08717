// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/sdk/SDKManager.h"

SDKManager* SDKManager::getInstance() {
    static SDKManager instance;
    return &instance;
}
void SDKManager::destoryInstance() { PENDING(); }
