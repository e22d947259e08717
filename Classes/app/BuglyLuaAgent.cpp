#include "Classes/app/BuglyLuaAgent.h"

#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/jni/Jni.h"
#include "engine/jni/Native.h"
#include "engine/script/ScriptEngine.h"

void BuglyLuaAgent::registerLuaExceptionHandler(ScriptEngine& engine) {
    engine.setErrorHandler([](const std::string& trace) {
        jni::callStaticVoid("com/vondrel/game/crash/GameCrashReport", "postLuaException", trace);
    });
}

// The reporter asks from whatever thread has crashed; the scripts may only be touched from theirs.
extern "C" JNIEXPORT jstring JNICALL Java_com_vondrel_game_crash_GameCrashReport_getLuaStack(JNIEnv* env, jclass) {
    logLine("main: %s", __func__);
    return jni::toJava(env, isMainThread() ? ScriptEngine::get().getLuaStack() : "");
}
