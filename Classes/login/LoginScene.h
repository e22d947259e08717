#pragma once

#include <deque>
#include <string>

#include "Classes/core/Whereabouts.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

class Scene;

// What stands behind the scripts' login: the picture, the button that enters the game or creates a role, and the way of
// the account that the scripts logged in to the login server.
//
// Events from the scripts: "LOGINSCENE_SHOWMAINLAYER", "LOGINSCENE_SHOWCREATELAYER", "UPDATE_HOT", and "LoginFromLua"
// with an array of user id, name and session.
class LoginScene : public Layer {
public:
    static constexpr int kSceneTag = kLoginSceneTag, kTag = 100;

    static Scene* scene();               // shows it, unless it is there
    static LoginScene* getLoginScene();  // the one that is shown, or null

    LoginScene();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch*) override { return true; }

    void showMainLayer();
    void showCreateRoleLayer();
    void setRandomName(const std::string& name, bool last);  // a nickname nobody has
    void connectToGameServer();

private:
    static void beginAnew();
    void addEffectNode();
    void addAccountButtons();
    void showEntryLayer(const char* picture, const Ui::Tap& tapped);
    void initChoseServerUI();
    void showAcctountInfo(const std::string& text);
    void showVersion();

    void onShowMainLayer();
    void onShowCreateLayer();
    void loginGameServerFromLua(Object* account);
    void startUpdateFromeLua();
    void sendToGameServer(const std::string& userId, const std::string& name, const std::string& session);

    void onGetSerInfo();
    void showCreateRoleLayer2();
    void BtnAccountManager() {}
    void onRecoverClick();

    std::string nick_;
    std::deque<std::string> nicks_;  // further suggestions
    Ui entryLayer_, accountButton_, recoverButton_;
    bool firstConnect_ = true;
};
