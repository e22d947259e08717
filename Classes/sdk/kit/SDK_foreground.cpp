// What happens when the app comes to the front: heartbeat, badge, and a prompt for another of the publisher's games.
#include <cstdlib>

#include "Classes/sdk/kit/SDK.h"
#include "Classes/sdk/util/DeviceUtil.h"
#include "Classes/sdk/util/JavaHelpers.h"
#include "Classes/sdk/util/Json.h"
#include "engine/base/Platform.h"
#include "engine/io/UserDefaults.h"

namespace velthars {
namespace {

constexpr const char* kLastPromptKey = "vqsdk::last_xsell_popup_ts";
constexpr int kSecondsBetweenPrompts = 3 * 60 * 60;
constexpr int kShowPrompt = 1;  // the answer's status

// The stored text holds whole seconds, and empty text means that no prompt has been shown yet.
// With "100000" stored, a call at 110000 compares 100000 > 99200 and answers true. At 110800 both
// sides are 100000, so the next prompt is allowed.
bool wasPromptedLately() {
    std::string last = UserDefaults::get().getString(kLastPromptKey);
    return !last.empty() && std::strtoll(last.c_str(), nullptr, 10) > platform().seconds() - kSecondsBetweenPrompts;
}

}  // namespace

void SDK::Foreground() {
    // Set before the heartbeat starts, because heartbeat() returns at once while this is false and
    // startHeartbeat() beats immediately.
    foreground_ = true;
    if (!instance_) return;
    instance_->startHeartbeat();
    instance_->clearNotificationBadge();
    LogAccess();
    ShowXSell();
}

void SDK::Background() {
    foreground_ = false;
    if (instance_) instance_->stopHeartbeat();
}

void SDK::clearNotificationBadge() { post(Service::BadgeReset, {{"gudid", GetGudid()}, {"appid", appId_}}); }

void SDK::RegisterNotificationToken(const std::string& token) {
    if (!instance_) return;
    auto* device = util::DeviceUtil::getInstance();
    instance_->post(Service::DeviceToken, {{"appid", instance_->appId_},
                                           {"gudid", GetUserid()},
                                           {"udid", device->getUDID()},
                                           {"vid", device->getIDFV()},
                                           {"token", token}});
}

void SDK::ShowXSell() {
    if (!instance_ || wasPromptedLately()) return;
    instance_->post(Service::CrossSell, {{"client", kPlatformName}, {"appid", instance_->appId_}});
}

// The time is stored only after a prompt was shown. An answer with another status or a missing
// text leaves the key alone, so the next ShowXSell() asks again.
void SDK::processXSellResponse(const std::string& body) {
    if (wasPromptedLately()) return;  // the app's start and its coming to the front may both have asked
    auto* answer = dynamic_cast<Dictionary*>(jsonToObject(body.c_str(), kJsonPrecision));
    auto* status = answer ? answer->get<Integer>("status") : nullptr;
    auto name = textOf(answer, "name"), message = textOf(answer, "message"), url = textOf(answer, "url"),
         deeplink = textOf(answer, "deeplink");
    // All four texts are dereferenced below, so one missing text is enough to show nothing.
    if (!status || status->value != kShowPrompt || !name || !message || !url || !deeplink) return;
    util::PopupUtil::showXSell(*name, *message, *url, *deeplink);
    UserDefaults::get().setString(kLastPromptKey, std::to_string(platform().seconds()));
}

}  // namespace velthars
