#pragma once

#include <string>

#include "Classes/sdk/kit/SDK.h"
#include "engine/scene/Layer.h"

class Label;
class Scene;

// The kit's own demonstration: five buttons and a status line. It takes the kit's callbacks from whoever had them.
// Nothing in the game opens it.
class SampleScene : public Layer, public velthars::CCHTTPRequestDelegate {
public:
    static Scene* scene();
    static SampleScene* create() { return make<SampleScene>(); }
    bool init() override;

    void login();
    void loadIngameUrl();
    void logEvent();
    void faq();
    void cssupport();

    void loginSuccessCallback(std::string accessToken);
    void receiveErrorCallback(velthars::VQ_ErrorCode code);
    void logoutSuccessCallback();
    void webViewIsClosedCallback() { busy_ = false; }
    void promotextCallback(std::string) {}

    void setStatus(const std::string& text);

private:
    Label* status_ = nullptr;
    bool busy_ = false;  // a login or a page is under way
};
