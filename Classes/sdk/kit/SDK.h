#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Classes/sdk/kit/CCHTTPRequest.h"
#include "Classes/sdk/kit/WebViews.h"
#include "engine/base/Method.h"
#include "engine/base/Values.h"

namespace velthars {

enum class VQ_ErrorCode {
    LoginFailed = 0,  // no answer, none that can be used, or no page to log in on
    UrlSchemeFailed = 1,
};

// The publisher's kit: accounts, event tracking and cross-sell prompts. Main thread only.
//
// A host calls Init and sets its callbacks. Until Init has succeeded the other entry points do nothing, except for
// those that read stored values or go straight to an outside service. App id, key and URL scheme come from the kit's
// own JSON file, the services' addresses from the settings "kit.*"; to an empty address nothing is sent.
class SDK : public Object, public CCHTTPRequestDelegate {
public:
    static constexpr const char* kUserLevel = "level_user";  // the play timer of the player's own level
    enum PromoText { kTwitter, kLine };

    static bool Init(const std::string& configPath);  // "" for the usual file. False for a second time too
    static void End();                                // with the game: what is under way is dropped
    static void DebugMode(bool on) { debug_ = on; }
    static bool IsDebugMode() { return debug_; }

    static void SetLoginSuccessCallback(const Method<std::string>& callback);  // gets the access token
    static void SetReceiveErrorCallback(const Method<VQ_ErrorCode>& callback);
    static void SetLogoutSuccessCallback(const Method<>& callback);
    static void SetWebViewClosedCallback(const Method<>& callback);
    static void SetPromoTextCallback(const Method<std::string>& callback);

    static void Login(const std::string& language);
    static bool OpenInGameUrl();  // the account's own page, which is also the way to log out
    static bool IsLoggedin() { return instance_ && instance_->signedIn_; }
    static std::string GetUserid();
    static std::string GetAccessToken();
    static std::string GetInGameUrl();
    static std::string GetGudid();

    // Events are dropped while nobody is signed in.
    static void LogFtue(int step);
    static void LogTutorialComplete();
    static void LogLevel(int level, const std::string& playTimer);
    static void LogAccess();
    static void LogFacebookId(const std::string& id);
    static void LogViPurchase(const std::string& item, float value, const std::string& currency, int quantity,
                              const std::string& tag);
    static void GetRedirectPromoText(int type);

    static void LogAdjustEvent(const std::string& eventToken);
    static void HelpShiftFaq();
    static void HelpShiftContactSupport(Dictionary* metadata);

    static void Foreground();
    static void Background();
    static void ShowXSell();
    static void RegisterNotificationToken(const std::string& token);

    void requestFinished(CCHTTPRequest* request) override;
    void requestFailed(CCHTTPRequest* request) override;

private:
    static constexpr const char* kPlatformName = "android";
    static constexpr int kJsonPrecision = 2;

    enum class Service { Tracking, CrossSell, BadgeReset, DeviceToken, PromoText, Account };
    using Parameters = std::map<std::string, std::string>;
    struct Call {
        Service service;
        Ref<CCHTTPRequest> request;
    };

    SDK();
    ~SDK() override;

    bool loadConfigFile(const std::string& path);
    std::string getConfigValue(const std::string& key) const;
    void startAttribution() const;

    // SDK.cpp: requests, and where their answers go.
    static std::string addressOf(Service service);
    static std::string withoutQuery(const std::string& url);  // for the log: tokens travel behind "?" and "#"
    CCHTTPRequest* makePost(Service service, const Parameters& parameters);  // null without an address
    void post(Service service, const Parameters& parameters);
    void get(Service service, const std::string& url);
    void send(Service service, CCHTTPRequest* request);
    std::optional<Service> takeCall(CCHTTPRequest* request);

    // SDK_account.cpp
    bool processLoginResponse(const std::string& body);
    void storeAccount(const std::string& token, const std::string& userId, const std::string& inGameUrl);
    void loginSuccess();
    void loginFail();
    void logoutSuccess();
    void urlSchemeFail();
    void runSoon(void (SDK::*step)());
    bool hasScheme(const std::string& url) const;
    void handleCustomUrlScheme(const std::string& url);
    void onCustomUrlScheme(Object* address);
    bool webviewLoadURL(const std::string& url);
    void hideWebview();
    void forgetPage();
    bool onWebViewShouldStartLoading(Object* sender, const std::string& url);
    void onFailLoading(ExWebView* view);
    void onCloseView(ExWebView* view);

    // SDK_tracking.cpp
    static void logEvent(const std::string& name, Parameters parameters);
    Parameters getCommonParams() const;
    void processRequestQueue();
    void startHeartbeat();
    void stopHeartbeat();
    void heartbeat(float elapsed);

    // SDK_foreground.cpp
    void clearNotificationBadge();
    void processXSellResponse(const std::string& body);

    inline static SDK* instance_ = nullptr;
    inline static bool debug_ = false;
    inline static bool foreground_ = false;

    Ref<Dictionary> config_;
    std::string appId_, appKey_, urlScheme_, socialId_;
    bool signedIn_ = false;
    Ref<ExWebView> webView_;

    std::vector<Call> calls_;                      // under way; at most one of them is an event
    std::deque<Ref<CCHTTPRequest>> requestQueue_;  // the events behind it

    // Seconds signed in and in the foreground since the last level event of each kind.
    std::map<std::string, int> playTimers_{
        {kUserLevel, 0}, {"level_map", 0}, {"level_kingdom", 0}, {"level_guild", 0}, {"level_pvp", 0}};

    Method<std::string> loginSucceeded_, promoTextArrived_;
    Method<VQ_ErrorCode> errorReceived_;
    Method<> logoutSucceeded_, webViewClosed_;
};

// Hands all five callbacks to a host that has members of these names.
template <class Host>
void installCallbacks(Host* host) {
    SDK::SetLoginSuccessCallback(method(host, &Host::loginSuccessCallback));
    SDK::SetReceiveErrorCallback(method(host, &Host::receiveErrorCallback));
    SDK::SetLogoutSuccessCallback(method(host, &Host::logoutSuccessCallback));
    SDK::SetWebViewClosedCallback(method(host, &Host::webViewIsClosedCallback));
    SDK::SetPromoTextCallback(method(host, &Host::promotextCallback));
}

// Opens the support's contact form, and tells it whose account this is.
void contactSupportAsUser();

}  // namespace velthars
