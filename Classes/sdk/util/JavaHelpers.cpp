#include "Classes/sdk/util/JavaHelpers.h"

namespace velthars::util {
namespace {

jni::Object appsFlyer() { return javaInstance("/helpers/AppsFlyerHelper"); }

}  // namespace

std::string javaClass(const char* suffix) { return std::string("com/velthars") + suffix; }
jni::Object javaInstance(const char* suffix) { return jni::Object::getInstance(javaClass(suffix)); }

void PopupUtil::showXSell(const std::string& name, const std::string& message, const std::string& url,
                          const std::string& deeplink) {
    javaInstance("/utils/PopupUtil").call("showXSell", name, message, url, deeplink);
}

void AppsFlyerHelper::Init(const std::string&, const std::string& developerKey) {
    appsFlyer().call("init", developerKey);
}

void AppsFlyerHelper::TrackLevelAchieved(int level) { appsFlyer().call("trackLevelAchieved", level); }

void PartyTrackHelper::Init(int appId, const std::string& appKey) {
    javaInstance("/helpers/PartyTrackHelper").call("init", appId, appKey);
}

}  // namespace velthars::util
