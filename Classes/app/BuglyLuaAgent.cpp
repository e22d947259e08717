#include "Classes/app/BuglyLuaAgent.h"

#include <jni.h>

#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/base/Utf16.h"
#include "engine/jni/Jni.h"
#include "engine/script/ScriptEngine.h"

void BuglyLuaAgent::registerLuaExceptionHandler(ScriptEngine& engine) {
    engine.setErrorHandler([](const std::string& trace) {
        jni::callStaticVoid("com/vondrel/game/crash/GameCrashReport", "postLuaException", trace);
    });
}

// The reporter asks from whatever thread has crashed; the scripts may only be touched from theirs.
extern "C" JNIEXPORT jstring JNICALL Java_com_vondrel_game_crash_GameCrashReport_getLuaStack(JNIEnv* env, jclass) {
    logLine("main: %s", __func__);
    std::u16string stack = toUtf16(isMainThread() ? ScriptEngine::get().getLuaStack() : "");
    return env->NewString(reinterpret_cast<const jchar*>(stack.data()), static_cast<jsize>(stack.size()));
}
