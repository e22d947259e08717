#include "Classes/sdk/SDKManager.h"

#include "Classes/core/LogoutSteps.h"
#include "engine/base/Format.h"

static const AtLogout freeManager(LogoutStep::SDKManager, &SDKManager::destoryInstance);

void SDKManager::bindPhone() { logLine("SystemSettingLayer..."); }

bool SDKManager::checkHadBindPhone() {
    logLine("checkHadBindPhone");
    return false;
}
