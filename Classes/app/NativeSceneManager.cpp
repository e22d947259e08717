#include "Classes/app/NativeSceneManager.h"

#include "engine/script/ScriptEngine.h"

void NativeSceneManager::upDataDig() {
    ScriptEngine::get().runString("game:sendNotification(Notification.UpdataDig, \"\")");
}
