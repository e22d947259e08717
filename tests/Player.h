#pragma once

#include "Classes/core/GameEventListener.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/MyTools.h"
#include "Classes/core/commonDataManager.h"
#include "engine/base/Values.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Director.h"
#include "engine/script/ScriptEngine.h"
#include "tests/Screen.h"

// A player who has just started the game for the first time, with the demo's tables. No screens: what they would show
// is noted down.
template <class Base>
class PlayerOn : public Base {
protected:
    void SetUp() override {
        Base::SetUp();
        Settings::get().reload();  // plates for missing pictures, as in the demo
        hooks().showToast = [this](const std::string& text) { toasts.push_back(text); };
        hooks().showReward = [this](const std::vector<int>& ids, const std::vector<int>& counts) {
            for (std::size_t i = 0; i < ids.size(); ++i) rewards.emplace_back(ids[i], counts[i]);
        };
        hooks().showLevelUp = [this](int before, int now) { levelUps.emplace_back(before, now); };
    }
    void TearDown() override {
        hooks() = features_;
        quit();
        Base::TearDown();
    }

    // Ends the game. The device keeps what it stored.
    void quit() {
        MyTools::GetInstance()->delSingles();
        MyTools::destoryInstance();
        commonDataManager::destoryInstance();
        GameEventListener::destoryInstance();
        drainReleasePool();
        destroyDirector();
        ScriptEngine::destroy();
    }

    MyTools& tools() { return *MyTools::GetInstance(); }

    std::vector<std::string> toasts;
    std::vector<std::pair<int, int>> rewards, levelUps;

private:
    Hooks features_ = hooks();
};

using Player = PlayerOn<Device>;
