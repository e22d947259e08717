// The native methods of the app's channel helper. Java calls them on the thread that draws.
#include "Classes/sdk/VeltharAndroidSDK.h"
#include "engine/base/Format.h"
#include "engine/jni/Native.h"

namespace {

VeltharAndroidSDK& adapter() { return *VeltharAndroidSDK::getInstance(); }

}  // namespace

#define NATIVE(name) extern "C" JNIEXPORT void JNICALL Java_com_vondrel_sprigalla_channel_VeltharSdkHelper_##name

NATIVE(nativeInitSdk)(JNIEnv* env, jobject, jstring configPath) {
    logLine("jni VeltharAndroidSDK nativeInitSdk");
    if (configPath) adapter().initSdk(jni::fromJava(env, configPath));
}

NATIVE(nativeLogin)(JNIEnv* env, jobject, jstring language) {
    logLine("jni VeltharAndroidSDK nativeLogin");
    if (language) adapter().login(jni::fromJava(env, language));
}

NATIVE(nativeLogout)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK nativeLogout");
    adapter().logout();
}

NATIVE(nativeOpenInGameUrl)(JNIEnv*, jobject) { adapter().openInGameUrl(); }

NATIVE(nativeForegroundEvent)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK nativeForegroundEvent");
    adapter().foregroundEvent();
}

NATIVE(nativeBackgroundEvent)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK nativeBackgroundEvent");
    adapter().backgroundEvent();
}

NATIVE(nativeLogFtue)(JNIEnv*, jobject, jint step) {
    logLine("jni VeltharAndroidSDK nativeLogFtue");
    adapter().logFtue(step);
}

NATIVE(nativeLogUserLevel)(JNIEnv*, jobject, jint level) {
    logLine("jni VeltharAndroidSDK nativeLogUserLevel");
    adapter().logUserLevel(level);
}

NATIVE(nativeLogTutorialComplete)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK nativeLogTutorialComplete");
    adapter().logTutorialComplete();
}

NATIVE(nativeLogFacebookId)(JNIEnv* env, jobject, jstring id) {
    logLine("jni VeltharAndroidSDK nativeLogFacebookId");
    if (id) adapter().logFacebookId(jni::fromJava(env, id));
}

NATIVE(nativeHelpShiftFaq)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK helpShiftFaq");
    adapter().helpShiftFaq();
}

NATIVE(nativeHelpShiftContactSupport)(JNIEnv*, jobject) {
    logLine("jni VeltharAndroidSDK helpShiftContactSupport");
    adapter().helpShiftContactSupport();
}
