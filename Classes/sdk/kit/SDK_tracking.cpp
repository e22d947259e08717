// Events, the heartbeat with its play timers, and the small outside services.
#include <algorithm>

#include "Classes/core/util/Clock.h"
#include "Classes/sdk/kit/Bridges.h"
#include "Classes/sdk/kit/SDK.h"
#include "Classes/sdk/util/DeviceUtil.h"
#include "Classes/sdk/util/GeneralUtil.h"
#include "Classes/sdk/util/JavaHelpers.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/base/Scheduler.h"
#include "engine/scene/Director.h"

namespace velthars {
namespace {

using std::to_string;

constexpr int kHeartbeatSeconds = 120;

}  // namespace

void SDK::LogAdjustEvent(const std::string& eventToken) { adjust().trackEvent(eventToken); }
void SDK::HelpShiftFaq() { helpshift().showFaq(); }

void SDK::HelpShiftContactSupport(Dictionary* metadata) {
    auto* configuration = Dictionary::create();
    configuration->set("hs-custom-metadata", metadata);
    helpshift().showConversation(configuration);
}

void contactSupportAsUser() {
    auto* metadata = Dictionary::create();
    metadata->set("vxAccountID", String::create(SDK::GetUserid()));
    SDK::HelpShiftContactSupport(metadata);
}

SDK::Parameters SDK::getCommonParams() const {
    auto* device = util::DeviceUtil::getInstance();
    Parameters common{
        {"v", "1"},
        {"appid", appId_},
        {"app_version", util::GeneralUtil::getAppVersion()},
        {"d", device->getDeviceNameOriginal()},
        {"t", kPlatformName},
        {"gudid", GetUserid()},
        {"udid", device->getUDID()},
        {"vid", device->getIDFV()},
        {"ts", to_string(platform().seconds())},
    };
    if (!socialId_.empty()) common["fbid"] = socialId_;
    return common;
}

// The common parameters are merged now and not when the request leaves, so an event that waits in
// the queue keeps the time and user id of the moment it was logged.
void SDK::logEvent(const std::string& name, Parameters parameters) {
    if (!IsLoggedin()) return;
    parameters["event"] = name;
    parameters.merge(instance_->getCommonParams());  // the event's own stay
    if (auto* request = instance_->makePost(Service::Tracking, parameters))
        instance_->requestQueue_.emplace_back(request);
    instance_->processRequestQueue();
}

// Tracking requests leave one at a time and in the order logged: while calls_ holds one for
// Tracking, the rest wait. Of two events logged back to back, the second stays queued until a
// later call of this method finds the first one gone.
void SDK::processRequestQueue() {
    if (requestQueue_.empty() || std::ranges::count(calls_, Service::Tracking, &Call::service)) return;
    send(Service::Tracking, requestQueue_.front());
    requestQueue_.pop_front();
}

void SDK::LogFtue(int step) { logEvent("ftue", {{"step", to_string(step)}}); }
void SDK::LogTutorialComplete() { logEvent("tutorial", {{"tc", "c"}}); }
void SDK::LogAccess() { logEvent("access", {}); }

// A timer name that playTimers_ doesn't hold logs nothing. Reading the timer also resets it: a
// timer at 240 reports "dur" 240 and starts again from 0, even when logEvent() then drops the
// event because nobody is logged in.
void SDK::LogLevel(int level, const std::string& playTimer) {
    if (!instance_) return;
    auto timer = instance_->playTimers_.find(playTimer);
    if (timer == instance_->playTimers_.end()) return;
    int played = std::exchange(timer->second, 0);
    logEvent("lvl", {{"typ", playTimer}, {"val", to_string(level)}, {"dur", to_string(played)}});
    if (playTimer == kUserLevel) util::AppsFlyerHelper::TrackLevelAchieved(level);
}

void SDK::LogFacebookId(const std::string& id) {
    if (!instance_) return;
    // Kept besides being sent, since getCommonParams() adds it as "fbid" to later events until
    // storeAccount() sees a different user.
    instance_->socialId_ = id;
    logEvent("fbconnect", {{"fbid", id}});
}

void SDK::LogViPurchase(const std::string& item, float value, const std::string& currency, int quantity,
                        const std::string& tag) {
    // The price goes out with six decimals, so 4.99 is sent as "4.990000".
    logEvent("vi", {{"item", item},
                    {"currency", currency},
                    {"val", format("%f", value)},
                    {"qty", to_string(quantity)},
                    {"tag", tag}});
}

void SDK::GetRedirectPromoText(int type) {
    std::string base = addressOf(Service::PromoText);
    // Any type but these two asks with an empty word.
    const char* word = type == kTwitter ? "twitter" : type == kLine ? "line" : "";
    if (!instance_ || base.empty()) return;
    instance_->get(Service::PromoText, base + format("/?appkey=%s&type=%s", instance_->appKey_, word));
}

void SDK::startHeartbeat() {
    // The first beat goes out at once, with zero elapsed so that the play timers don't grow. The
    // scheduler brings the next one after 120 seconds.
    heartbeat(0);
    director().getScheduler().schedule(method(this, &SDK::heartbeat), kHeartbeatSeconds);
}

void SDK::stopHeartbeat() { director().getScheduler().unschedule(method(this, &SDK::heartbeat)); }

void SDK::heartbeat(float elapsed) {
    // Returning here skips the timers too, so time spent signed out or in the background isn't
    // counted as play.
    if (!signedIn_ || !foreground_) return;
    std::tm now{};
    long_to_year_month_day(platform().seconds(), &now);
    logEvent("heartbeat", {{"int", to_string(kHeartbeatSeconds)},
                           {"hh", to_string(now.tm_hour)},
                           {"mm", to_string(now.tm_min)},
                           {"ss", to_string(now.tm_sec)}});
    // Timers grow only on a beat, after its event is logged, so LogLevel() sees play time in steps
    // of about 120 seconds. The cast drops the fraction each time: 120 plus 120.4 becomes 240.
    for (auto& [kind, seconds] : playTimers_) seconds = static_cast<int>(static_cast<float>(seconds) + elapsed);
}

}  // namespace velthars
