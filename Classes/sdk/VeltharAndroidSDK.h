#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "Classes/sdk/kit/SDK.h"

// Between the app's channel helper in Java and the publisher's kit: the helper's native methods end here, and what the
// kit reports goes back to the helper.
class VeltharAndroidSDK : public CSingleton<VeltharAndroidSDK> {
public:
    VeltharAndroidSDK();

    void initSdk(const std::string& configPath);
    void login(const std::string& language);
    void logout();  // only opens the page on which the player can
    void openInGameUrl();
    void foregroundEvent();
    void backgroundEvent();
    void logFtue(int step);
    void logUserLevel(int level);
    void logTutorialComplete();
    void logFacebookId(const std::string& id);
    void helpShiftFaq();
    void helpShiftContactSupport();

    void loginSuccessCallback(std::string accessToken);
    void receiveErrorCallback(velthars::VQ_ErrorCode code);
    void logoutSuccessCallback();
    void webViewIsClosedCallback();
    void promotextCallback(std::string text);
};
