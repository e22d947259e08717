#include "Classes/sdk/VeltharAndroidSDK.h"

#include "engine/base/Format.h"
#include "engine/jni/Jni.h"

using velthars::SDK;

namespace {

jni::Object helper() { return jni::Object::getInstance("com/vondrel/sprigalla/channel/VeltharSdkHelper"); }

}  // namespace

VeltharAndroidSDK::VeltharAndroidSDK() { logLine("VeltharAndroidSDK cnstructor"); }

void VeltharAndroidSDK::initSdk(const std::string& configPath) {
    logLine("VeltharAndroidSDK initSdk");
    SDK::DebugMode(true);
    SDK::Init(configPath);
    velthars::installCallbacks(this);
    logLine("VeltharAndroidSDK register call back end");
}

void VeltharAndroidSDK::login(const std::string& language) {
    logLine("velthar try login");
    SDK::Login(language);
}

void VeltharAndroidSDK::logout() {
    logLine("velthar try logout");
    SDK::OpenInGameUrl();
}

void VeltharAndroidSDK::openInGameUrl() { SDK::OpenInGameUrl(); }

void VeltharAndroidSDK::foregroundEvent() {
    logLine("velthar foreground event");
    SDK::Foreground();
}

void VeltharAndroidSDK::backgroundEvent() {
    logLine("velthar background event");
    SDK::Background();
}

void VeltharAndroidSDK::logFtue(int step) {
    logLine("velthar logFtue step:%d", step);
    SDK::LogFtue(step);
}

void VeltharAndroidSDK::logUserLevel(int level) {
    logLine("velthar log user lv:%d", level);
    SDK::LogLevel(level, SDK::kUserLevel);
}

void VeltharAndroidSDK::logTutorialComplete() {
    logLine("velthar log tutorial complete");
    SDK::LogTutorialComplete();
}

void VeltharAndroidSDK::logFacebookId(const std::string& id) { SDK::LogFacebookId(id); }
void VeltharAndroidSDK::helpShiftFaq() { SDK::HelpShiftFaq(); }
void VeltharAndroidSDK::helpShiftContactSupport() { velthars::contactSupportAsUser(); }

void VeltharAndroidSDK::loginSuccessCallback(std::string accessToken) {
    logLine("VeltharSDKHelper loginSuccessCallback");
    const std::string userId = SDK::GetUserid();
    logLine("userId:%s, len:%lu ", userId, userId.size());
    helper().call("onLoginSuccess", userId.empty() ? "0" : userId, accessToken);
}

void VeltharAndroidSDK::receiveErrorCallback(velthars::VQ_ErrorCode code) {
    logLine("VeltharSDKHelper receiveErrorCallback errCode:%d", code);
    helper().call("onRecvError", static_cast<int>(code));
}

void VeltharAndroidSDK::logoutSuccessCallback() {
    logLine("VeltharSDKHelper logoutSuccessCallback");
    helper().call("onLogoutSuccess");
}

void VeltharAndroidSDK::webViewIsClosedCallback() {
    logLine("VeltharSDKHelper webViewIsClosedCallback");
    helper().call("onWebViewClosed");
}

void VeltharAndroidSDK::promotextCallback(std::string text) {
    logLine("VeltharSDKHelper promotextCallback url:%s", text);
}
