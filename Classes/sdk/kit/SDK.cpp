// Start-up, configuration, and the way of requests and their answers.
#include "Classes/sdk/kit/SDK.h"

#include <algorithm>

#include "Classes/sdk/kit/Bridges.h"
#include "Classes/sdk/util/JavaHelpers.h"
#include "Classes/sdk/util/Json.h"
#include "engine/base/Format.h"
#include "engine/base/NotificationCenter.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"

namespace velthars {

SDK::SDK() { NotificationCenter::get().observe(kOpenUrlNotification, method(this, &SDK::onCustomUrlScheme)); }

SDK::~SDK() {
    NotificationCenter::get().stopObserving(kOpenUrlNotification, this);
    for (const auto& call : calls_) call.request->cancel();
    if (Ref<ExWebView> view = std::exchange(webView_, nullptr)) view->destroy();
}

bool SDK::Init(const std::string& configPath) {
    bool created = false;
    if (!instance_) {
        auto* kit = new SDK;
        created = kit->loadConfigFile(configPath);
        if (created) {
            instance_ = kit;
            logLine("SDK::loadConfigFile success");
            kit->startAttribution();
            Foreground();
        } else {
            logLine("SDK::Init fail could not loadConfigFile");
            kit->release();
        }
    }
    logLine("VQSDK: init %s", created ? "OK" : "FAILED");
    return created;
}

void SDK::End() {
    foreground_ = false;
    if (SDK* kit = std::exchange(instance_, nullptr)) kit->release();
}

bool SDK::loadConfigFile(const std::string& path) {
    std::string name = path.empty() ? "velthar/sdkConfig.json" : path;
    logLine("loadConfigFile confile relative path:%s", name);
    std::string fullPath = Files::get().fullPath(name);
    logLine("SDK::loadConfigFile path:%s", fullPath);
    std::string text = Files::get().getFileContent(fullPath);
    if (text.empty()) {
        logLine("SDK::loadConfigFile: could not read json config file%s", fullPath);
        return false;
    }
    config_ = dynamic_cast<Dictionary*>(jsonToObject(text.c_str(), kJsonPrecision));
    if (!config_) return false;
    appId_ = getConfigValue("vqAndroidAppId");
    appKey_ = getConfigValue("vqAppKey");
    urlScheme_ = getConfigValue("urlScheme");
    return true;
}

std::string SDK::getConfigValue(const std::string& key) const { return textOf(config_, key).value_or(""); }

// A service is started when all of its values are there.
void SDK::startAttribution() const {
    auto value = [this](const char* key) { return getConfigValue(key); };
    auto number = [](const std::string& digits) { return String(digits).intValue(); };

    if (auto token = value("adjustAppToken"); !token.empty())
        adjust().start({.appToken = token,
                        .environment = AdjustBridge::Environment::Production,
                        .allowSuppressLogLevel = true,
                        .logLevel = AdjustBridge::kSuppressLog});
    if (auto id = value("iosAppId"), key = value("appsFlyerDevKey"); !id.empty() && !key.empty()) {
        util::AppsFlyerHelper::Init(id, key);
        util::AppsFlyerHelper::TrackAppLaunch();
    }
    if (auto id = value("partytrackAndroidAppId"), key = value("partytrackAndroidAppKey"); !id.empty() && !key.empty())
        util::PartyTrackHelper::Init(number(id), key);
    if (auto id = value("foxAndroidAppId"), key = value("foxAndroidAppKey"), salt = value("foxAndroidAppSalt");
        !id.empty() && !key.empty() && !salt.empty())
        util::CYZFoxHelper::Init(debug_, number(id), key, salt);
}

void SDK::SetLoginSuccessCallback(const Method<std::string>& callback) {
    if (instance_) instance_->loginSucceeded_ = callback;
}
void SDK::SetReceiveErrorCallback(const Method<VQ_ErrorCode>& callback) {
    if (instance_) instance_->errorReceived_ = callback;
}
void SDK::SetLogoutSuccessCallback(const Method<>& callback) {
    if (instance_) instance_->logoutSucceeded_ = callback;
}
void SDK::SetWebViewClosedCallback(const Method<>& callback) {
    if (instance_) instance_->webViewClosed_ = callback;
}
void SDK::SetPromoTextCallback(const Method<std::string>& callback) {
    if (instance_) instance_->promoTextArrived_ = callback;
}

std::string SDK::addressOf(Service service) {
    Settings& settings = Settings::get();
    switch (service) {
        case Service::Tracking: return settings.text("kit.tracking");
        case Service::CrossSell: return settings.text("kit.crossSell");
        case Service::BadgeReset: return settings.text("kit.badgeReset");
        case Service::DeviceToken: return settings.text("kit.deviceToken");
        case Service::PromoText: return settings.text("kit.promoText");
        case Service::Account: return settings.text("kit.account");
    }
    return "";
}

std::string SDK::withoutQuery(const std::string& url) { return url.substr(0, url.find_first_of("?#")); }

CCHTTPRequest* SDK::makePost(Service service, const Parameters& parameters) {
    std::string address = addressOf(service);
    if (address.empty()) return nullptr;
    auto* request = CCHTTPRequest::createWithUrl(this, address, CCHTTPRequest::Verb::Post);
    for (const auto& [name, value] : parameters) request->addPOSTValue(name, value);
    return request;
}

void SDK::post(Service service, const Parameters& parameters) {
    if (auto* request = makePost(service, parameters)) send(service, request);
}

void SDK::get(Service service, const std::string& url) {
    calls_.push_back({service, CCNetwork::createHTTPRequest(this, url, CCHTTPRequest::Verb::Get)});
}

void SDK::send(Service service, CCHTTPRequest* request) {
    calls_.push_back({service, request});
    request->start();
}

std::optional<SDK::Service> SDK::takeCall(CCHTTPRequest* request) {
    auto call = std::ranges::find(calls_, request, [](const Call& call) { return call.request.get(); });
    if (call == calls_.end()) return std::nullopt;
    Service service = call->service;
    calls_.erase(call);
    return service;
}

void SDK::requestFinished(CCHTTPRequest* request) {
    KeepAlive alive(this);  // a callback may end the game
    auto service = takeCall(request);
    std::string body = request->getResponseString();
    logLine("request url: %s, resp: %s", withoutQuery(request->getRequestUrl()),
            service == Service::Account ? "(not shown)" : body);
    if (service == Service::PromoText) promoTextArrived_(body);
    if (service == Service::Tracking) processRequestQueue();
    if (service == Service::CrossSell) processXSellResponse(body);
    if (service == Service::Account && !processLoginResponse(body)) loginFail();
}

void SDK::requestFailed(CCHTTPRequest* request) {
    KeepAlive alive(this);
    auto service = takeCall(request);
    if (service == Service::Tracking) processRequestQueue();
    if (service == Service::Account) loginFail();
}

}  // namespace velthars
