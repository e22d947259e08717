#pragma once

#include <string>

#include "engine/script/ScriptEngine.h"

class Dictionary;

// The scripts' way to the shop or publisher through which the game was installed, and to the account there. Each result
// is one table given to the scripts' handler. This build has no such partner: requests succeed at once, with the
// account of the settings, or do nothing.
class NativeChannelManager : public Object {
public:
    static void setHandler(ScriptFunction newHandler);
    static bool checkMethodExist(const std::string& className, const std::string& method, const std::string& signature);

    static void initSdk() { onInitResult(true); }
    static void login();
    static void logout() {}
    static void unBindPhone() {}
    static void authWithChannel(int /*channel*/, bool /*flag*/) {}
    static void bindWithChannel(int /*channel*/) {}
    static bool hasBindChannel(int /*channel*/) { return false; }
    static int getLastLoginChannel() { return 0; }
    static void openChangePassWordView() {}
    static void setSdkBaseURL(const std::string& /*url*/) {}

    // The partner's answers; on the main thread.
    static void onInitResult(bool ok);
    static void onLoginResult(bool ok, const std::string& userId, const std::string& userName,
                              const std::string& session);
    static void onLogoutResult(bool ok);
    static void onVideoOver();
    static void onUnBindPhoneCallBack(int error);
    static void onBindChannelCallBack(int error, int channel);

    // What went wrong with the connection, for the scripts' statistics.
    static void reportNetwork(const std::string& text);

private:
    static void report(const char* action, Dictionary* values);
    static ScriptFunction handler;
};
