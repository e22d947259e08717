#include "Classes/app/NativeSceneManager.h"

#include "engine/base/Format.h"
#include "engine/script/ScriptEngine.h"

void NativeSceneManager::upDataDig() {
    ScriptEngine::get().runString("game:sendNotification(Notification.UpdataDig, \"\")");
}

void NativeSceneManager::updataActivityPoint(bool shown) {
    ScriptEngine::get().runString(format("game:sendNotification(Notification.UpdataRead, \"Activity\",%d)", shown));
}
