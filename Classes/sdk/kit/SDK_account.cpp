// Login and logout. The account service either answers at once, or names a page. That page opens in a browser tab and
// comes back with an address of the app's own scheme: token, logout or close.
#include "Classes/sdk/kit/SDK.h"
#include "Classes/sdk/util/DeviceUtil.h"
#include "Classes/sdk/util/GeneralUtil.h"
#include "Classes/sdk/util/Json.h"
#include "engine/base/Format.h"
#include "engine/base/Scheduler.h"
#include "engine/io/UserDefaults.h"
#include "engine/scene/Director.h"

namespace velthars {
namespace {

using util::DeviceUtil;
using util::GeneralUtil;

constexpr const char* kTokenKey = "Key_UserAccessToken";
constexpr const char* kUserIdKey = "Key_UserId";
constexpr const char* kInGameUrlKey = "Key_InGameUrl";
constexpr const char* kPageOpenKey = "Key_PageOpen";  // stored, since the phone may end the game behind its browser

// They may stand in the query or in the fragment.
std::map<std::string, std::string> membersOf(const std::string& url) {
    auto mark = url.find_first_of("?#");
    return GeneralUtil::parse_query_string(mark == url.npos ? "" : url.substr(mark + 1));
}

}  // namespace

std::string SDK::GetUserid() { return UserDefaults::get().getString(kUserIdKey); }
std::string SDK::GetAccessToken() { return UserDefaults::get().getString(kTokenKey); }
std::string SDK::GetInGameUrl() { return UserDefaults::get().getString(kInGameUrlKey); }
std::string SDK::GetGudid() { return DeviceUtil::getInstance()->getGUDID(); }

bool SDK::OpenInGameUrl() {
    std::string url = GetInGameUrl();
    logLine("openInGameUrl:%s", withoutQuery(url));
    return instance_ && instance_->webviewLoadURL(url);
}

void SDK::Login(const std::string& language) {
    if (!instance_) return;
    instance_->signedIn_ = false;
    std::string base = addressOf(Service::Account);
    if (base.empty()) return instance_->runSoon(&SDK::loginFail);

    auto encoded = GeneralUtil::urlencode;
    std::string url =
        format("%s/%s/%s?lang=%s&access_token=%s&u=%s&d=%s&o=%s&pf=%s&v=%s", base, instance_->appKey_, "entrance",
               encoded(language), encoded(GetAccessToken()), encoded(GetGudid()),
               encoded(DeviceUtil::getInstance()->getDeviceNameOriginal()), encoded(GeneralUtil::getOsVersion()),
               encoded(GeneralUtil::getPlatformShortName()), encoded(GeneralUtil::getAppVersion()));
    logLine("velthar login api url: %s", withoutQuery(url));
    instance_->get(Service::Account, url);
}

// False when the answer leads neither to a login nor to a page.
bool SDK::processLoginResponse(const std::string& body) {
    auto* answer = dynamic_cast<Dictionary*>(jsonToObject(body.c_str(), kJsonPrecision));
    if (!answer) return false;
    auto result = textOf(answer, "result"), action = textOf(answer, "action"), target = textOf(answer, "target");
    std::string token = textOf(answer, "access_token").value_or("");
    std::string userId = digitsOf(body.c_str(), "uid");
    bool namesPage = action == "redirect" && target;

    if (result == "empty" || (result == "guest" && namesPage && token.empty()))
        return namesPage && webviewLoadURL(*target);
    bool admitted = result == "guest" || (result == "verified" && action == "none");
    if (!admitted || token.empty() || userId.empty()) return false;
    std::string page = textOf(answer, "ingameurl").value_or("");
    if (page.empty() && userId == GetUserid()) page = GetInGameUrl();
    storeAccount(token, userId, page);
    loginSuccess();
    return true;
}

void SDK::storeAccount(const std::string& token, const std::string& userId, const std::string& inGameUrl) {
    if (const std::string before = GetUserid(); !before.empty() && before != userId) {
        socialId_.clear();
        for (auto& [kind, seconds] : playTimers_) seconds = 0;
    }
    UserDefaults& stored = UserDefaults::get();
    stored.setString(kTokenKey, token);
    stored.setString(kUserIdKey, userId);
    stored.setString(kInGameUrlKey, inGameUrl);
}

void SDK::loginSuccess() {
    logLine("loginSuccess hideWebview");
    hideWebview();
    signedIn_ = true;
    loginSucceeded_(GetAccessToken());
}

void SDK::loginFail() { errorReceived_(VQ_ErrorCode::LoginFailed); }

void SDK::logoutSuccess() {
    logLine("logoutSuccess hideWebview");
    hideWebview();
    signedIn_ = false;
    logoutSucceeded_();
}

void SDK::urlSchemeFail() {
    logLine("urlSchemeFail hideWebview");
    hideWebview();
    errorReceived_(VQ_ErrorCode::UrlSchemeFailed);
}

// Not at once: the caller, a tab in Java perhaps, is still waiting for us to return.
void SDK::runSoon(void (SDK::*step)()) {
    constexpr float kDelay = 0.1f;
    director().getScheduler().schedule(method(this, step), 0, 0, kDelay);
}

bool SDK::hasScheme(const std::string& url) const {
    return !urlScheme_.empty() && url.starts_with(format("%s://", urlScheme_));
}

void SDK::handleCustomUrlScheme(const std::string& url) {
    std::string close = format("%s://close", urlScheme_), token = format("%s://token", urlScheme_),
                logout = format("%s://logout", urlScheme_);
    logLine("velthar handleCustomUrlScheme: close:%s token:%s:logout:%s", close, token, logout);
    if (url.starts_with(close)) return runSoon(&SDK::hideWebview);
    if (!url.starts_with(token) && !url.starts_with(logout)) return;
    // Any other page or app can open such an address as well. Only the answer of a page that the kit has opened counts.
    if (!UserDefaults::get().getBool(kPageOpenKey)) return logLine("velthar: no page was opened for this address");
    UserDefaults::get().setBool(kPageOpenKey, false);
    if (url.starts_with(token)) {
        auto members = membersOf(url);
        if (members["access_token"].empty()) return runSoon(&SDK::urlSchemeFail);
        storeAccount(members["access_token"], members["uid"], members["ingameurl"]);
        runSoon(&SDK::loginSuccess);
    } else {
        storeAccount("", "", "");
        director().getScheduler().unschedule(method(this, &SDK::loginSuccess));  // its token is gone
        runSoon(&SDK::logoutSuccess);
    }
}

void SDK::onCustomUrlScheme(Object* address) {
    auto* url = dynamic_cast<String*>(address);
    if (!url) return;
    logLine("velthar onCustomUrlScheme: %s", withoutQuery(url->value));
    if (hasScheme(url->value))
        handleCustomUrlScheme(url->value);
    else
        logLine("velthar onCustomUrlScheme do not find prefix:%s", format("%s://", urlScheme_));
}

bool SDK::webviewLoadURL(const std::string& url) {
    Ref<ExWebView> view = url.empty() ? nullptr : ExWebView::create();
    if (!view) return false;
    // Before the new tab has its callbacks: what Java says about the old one's end arrives at the new.
    if (Ref<ExWebView> before = std::exchange(webView_, view)) before->destroy();

    view->setOnShouldStartLoading([kit = Weak(this)](Object* sender, const std::string& address) {
        return !kit || kit->onWebViewShouldStartLoading(sender, address);
    });
    view->setOnFailLoading(method(this, &SDK::onFailLoading));
    view->setOnCloseView(method(this, &SDK::onCloseView));
    if (view->startExWebview(url)) {
        UserDefaults::get().setBool(kPageOpenKey, true);
        return true;
    }
    webView_ = nullptr;
    view->destroy();
    return false;
}

void SDK::hideWebview() {
    Ref<ExWebView> view = std::exchange(webView_, nullptr);
    if (!view) return;
    view->destroy();
    runSoon(&SDK::forgetPage);  // its answer may come right behind the news of its end
    webViewClosed_();
}

void SDK::forgetPage() {
    if (!webView_) UserDefaults::get().setBool(kPageOpenKey, false);
}

bool SDK::onWebViewShouldStartLoading(Object*, const std::string& url) {
    logLine("velthar onWebViewShouldStartLoading url:%s", withoutQuery(url));
    if (!hasScheme(url)) return true;
    logLine("velthar onWebViewShouldStartLoading handleCustomUrlScheme");
    handleCustomUrlScheme(url);
    return false;
}

void SDK::onFailLoading(ExWebView*) {
    logLine("velthar onFailLoading hideWebview");
    hideWebview();
}

void SDK::onCloseView(ExWebView*) {
    logLine("velthar onCloseView hideWebview");
    hideWebview();
}

}  // namespace velthars
