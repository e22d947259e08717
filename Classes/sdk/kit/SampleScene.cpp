/*
 * Puts a column of buttons under a status line and passes each tap on to the kit's static calls.
 * Their outcomes come back through the callbacks that init() installs, which update the status
 * line or release the buttons. The flag busy_ joins the two directions: it keeps a second login or
 * page from starting until a success, an error, a logout or a closed page clears it.
 */
#include "Classes/sdk/kit/SampleScene.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/Format.h"
#include "engine/draw/Label.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Menu.h"

using velthars::SDK;

Scene* SampleScene::scene() {
    auto* scene = Scene::create();
    scene->addChild(create());
    return scene;
}

bool SampleScene::init() {
    if (!Layer::init()) return false;
    constexpr float kLineHeight = 50;
    constexpr int kZ = 1;
    // A wide screen cuts off the window's top.
    Size window = director().getWinSize();
    // The cut is taken from the top only when positive, so a negative origin can't push the line
    // off the window. With a height of 1000 and an origin of 30 the status sits at 920 and the
    // buttons at 870, 820 and so on down to 670.
    Point line(window.width / 2, window.height - std::max(0.f, director().getVisibleOrigin().y) - kLineHeight);

    status_ = Label::create("status:not login", "Thonburi", 18);
    status_->setPosition(line);

    std::vector<MenuItem*> items;
    for (auto [title, action] : {std::pair("Login", &SampleScene::login),
                                 {"In Game Url", &SampleScene::loadIngameUrl},
                                 {"Log Event", &SampleScene::logEvent},
                                 {"HelpShift FAQ", &SampleScene::faq},
                                 {"HelpShift support", &SampleScene::cssupport}}) {
        line.y -= kLineHeight;
        items.push_back(MenuItemSprite::create(Label::create(title, "Arial", 32)));
        items.back()->onClick(method(this, action));
        items.back()->setPosition(line);
    }
    auto* menu = Menu::create(items);
    menu->setPosition(Point());
    addChild(menu, kZ);
    addChild(status_, kZ);

    // Comes after status_ is made, because the callbacks write to that label.
    velthars::installCallbacks(this);
    return true;
}

void SampleScene::login() {
    if (busy_) return;
    std::puts("sample scene start login...");
    SDK::Login("en-us");
    busy_ = true;
}

void SampleScene::loadIngameUrl() {
    // Stays free when no page could be opened, since no closing callback would then follow to
    // release it.
    if (!busy_) busy_ = SDK::OpenInGameUrl();
}

// This reads and resets the real user level timer, and reports the level to AppsFlyer even if no
// event is sent.
void SampleScene::logEvent() { SDK::LogLevel(1, SDK::kUserLevel); }
void SampleScene::faq() { SDK::HelpShiftFaq(); }
void SampleScene::cssupport() { velthars::contactSupportAsUser(); }

void SampleScene::loginSuccessCallback(std::string) {
    setStatus("login success");
    busy_ = false;
}

void SampleScene::receiveErrorCallback(velthars::VQ_ErrorCode code) {
    setStatus(format("Error: %d", code));
    busy_ = false;
}

void SampleScene::logoutSuccessCallback() {
    setStatus("logout success");
    busy_ = false;
}

void SampleScene::setStatus(const std::string& text) { status_->setString(format("status:%s", text)); }
