#include "Classes/app/BuglyLuaAgent.h"

#include <jni.h>

#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/script/ScriptEngine.h"

void BuglyLuaAgent::registerLuaExceptionHandler(ScriptEngine& engine) {
    engine.setErrorHandler([](const std::string& trace) { logLine("script error: %s", trace); });
}

// The reporter asks from whatever thread has crashed; the scripts may only be touched from theirs.
extern "C" JNIEXPORT jstring JNICALL Java_com_vondrel_game_crash_GameCrashReport_getLuaStack(JNIEnv* env, jclass) {
    logLine("main: %s", __func__);
    return env->NewStringUTF(isMainThread() ? ScriptEngine::get().getLuaStack().c_str() : "");
}
