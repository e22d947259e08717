#include "Classes/core/scripts/NativeChannelManager.h"

#include "Classes/core/scripts/ScriptCalls.h"
#include "engine/io/Settings.h"
#include "engine/jni/Jni.h"

ScriptFunction NativeChannelManager::handler;

void NativeChannelManager::setHandler(ScriptFunction newHandler) { handler = std::move(newHandler); }

bool NativeChannelManager::checkMethodExist(const std::string& className, const std::string& method,
                                            const std::string& signature) {
    return jni::hasMethod(className, method, signature);
}

void NativeChannelManager::report(const char* action, Dictionary* values) {
    if (!handler) return;
    values->set("action", String::create(action));
    handler({values});
}

void NativeChannelManager::login() {
    Settings& settings = Settings::get();
    auto account = [&](const char* name) { return settings.text(name).empty() ? "7" : settings.text(name); };
    onLoginResult(true, account("login.userId"), account("login.userName"), settings.text("login.session"));
}

void NativeChannelManager::onInitResult(bool ok) {
    auto* values = Dictionary::create();
    values->set("result", Boolean::create(ok));
    report("InitSdk", values);
}

void NativeChannelManager::onLoginResult(bool ok, const std::string& userId, const std::string& userName,
                                         const std::string& session) {
    if (!ok) return;
    auto* values = Dictionary::create();
    values->set("userId", String::create(userId));
    values->set("userName", String::create(userName));
    values->set("session", String::create(session));
    report("Login", values);
}

void NativeChannelManager::onLogoutResult(bool ok) {
    if (!ok) return;
    auto* values = Dictionary::create();
    values->set("result", Boolean::create(true));
    report("Logout", values);
}

void NativeChannelManager::onVideoOver() { report("VideoOver", Dictionary::create()); }

void NativeChannelManager::onUnBindPhoneCallBack(int error) {
    auto* values = Dictionary::create();
    values->set("error", Integer::create(error));
    report("UnBindPhone", values);
}

void NativeChannelManager::onBindChannelCallBack(int error, int channel) {
    auto* values = Dictionary::create();
    values->set("error", Integer::create(error));
    values->set("channel", Integer::create(channel));
    report("BindChannel", values);
}

void NativeChannelManager::reportNetwork(const std::string& text) {
    callScripts("statMgr:print(...)", "connect", text);
}
