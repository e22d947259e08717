// The ways between native screens and the scripts.
#include <gmock/gmock.h>

#include "Classes/app/ScriptModules.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/navigation/NativeSceneManager.h"
#include "engine/scene/Layer.h"
#include "tests/fixtures/Player.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// What the scripts were asked, one text a call: "ChangeScene,Main".
class Bridge : public PlayerOn<Screen> {
protected:
    void SetUp() override {
        PlayerOn::SetUp();
        ScriptEngine& engine = ScriptEngine::get();
        tolua_Client_open(engine.getState());
        ASSERT_TRUE(engine.runString(R"(
            calls = {}
            local function note(_, ...)
                local words = {}
                for i = 1, select("#", ...) do words[i] = tostring(select(i, ...)) end
                calls[#calls + 1] = table.concat(words, ",")
            end
            game, smgr = {sendNotification = note}, {showView = note}
            Notification = setmetatable({}, {__index = function(_, name) return name end})
        )"));
        show(Node::create());
    }

    static std::vector<std::string> calls() {
        std::vector<std::string> texts;
        auto list = ScriptEngine::get().getGlobal("calls");
        if (auto* array = dynamic_cast<Array*>(list.get()))
            for (const auto& text : array->all<String>()) texts.push_back(text->value);
        ScriptEngine::get().runString("calls = {}");
        return texts;
    }
};

}  // namespace

TEST_F(Bridge, ScriptsHearWhatNativeScreensAsk) {
    const std::string nasty = "\") os.exit() --\n\\'";
    struct Case {
        std::function<void()> ask;
        std::string expected;
    };
    using Manager = NativeSceneManager;
    const Case cases[] = {
        {[] { Manager::enterMain(); }, "ChangeScene,Main"},
        {[&] { Manager::changeScene(nasty); }, "ChangeScene," + nasty},
        {[] { Manager::upDataDig(); }, "UpdataDig,"},
        {[] { Manager::showPublicUI(); }, "ShowPublicUI,"},
        {[] { Manager::upDataNum(); }, "UpdataNum,"},
        {[] { Manager::removeReward(5, 1.5f, -2); }, "RemoveItem,5,1.5,-2"},
        {[] { Manager::updataActivityPoint(true); }, "UpdataRead,Activity,1"},
        {[&] { Manager::popWindow("Bag", nasty); }, "Bag," + nasty},
        {[&] { Manager::showChat("ChatPanel", nasty, 2, 1, 3); }, "ChatPanel," + nasty + ",2,1,3"},
        {[] { Manager::showShop(5, -1, 0); }, "Shop,popWindow,5,nil,nil"},
        {[] { Manager::showShop(5, 0, 200'001); }, "Shop,popWindow,5,0,200001"},
        {[] { Manager::enterHouseKeeper(2, 7, 1); }, "ChangeScene,HouseKeeperScene,2"},
    };
    for (const auto& [ask, expected] : cases) {
        ask();
        EXPECT_THAT(calls(), ElementsAre(expected));
    }
    EXPECT_EQ(me().sc_nowUserID, 7);
    EXPECT_EQ(me().fittingRoomSex, 1);
}

TEST_F(Bridge, ScriptsEnterNativeScenes) {
    me().arrive({.fittingRoomWorld = -3});
    ASSERT_TRUE(ScriptEngine::get().runString("NativeSceneManager:enterGarden(12, 1)"));
    EXPECT_TRUE(me().isPublicWorld()) << "only the answer leads away";
    EXPECT_THAT(calls(), IsEmpty());
}

TEST_F(Bridge, TheWorkshopOpensWhenItsMissionIsPassed) {
    bool passed = false;
    hooks().isMissionPassed.body = [&passed](int, int, int) { return passed; };
    for (auto [kind, view] : {std::pair{0, "OpenView,MakeUp"}, {1, "OpenView,Advance"}, {2, "OpenView,ChangeColor"}}) {
        passed = false;
        NativeSceneManager::showMakeUp(kind, 0);
        EXPECT_THAT(calls(), IsEmpty());
    }
    EXPECT_THAT(toasts, IsEmpty());
    NativeSceneManager::showMakeUp(4, 0);
    EXPECT_THAT(calls(), IsEmpty());
}

TEST_F(Bridge, ScriptsHearWhichLayersTakeTouches) {
    auto* layer = Layer::create();
    NativeInputManager::setTouchLayer(layer, "popWindow");
    ScriptEngine::get().runString("NativeInputManager:setHandler(function(event) seen = event end)");
    NativeInputManager::setTouchLayer(layer, "popWindow");
    ScriptEngine::get().runString("calls = {seen.layer .. tostring(seen.node:isTouchEnabled())}");
    EXPECT_THAT(calls(), ElementsAre("popWindowfalse"));
    NativeInputManager::setHandler({});
}

TEST_F(Bridge, SharingTakesEveryRequestAndDoesNothing) {
    EXPECT_TRUE(ScriptEngine::get().runString(R"(
        local share, content = NativeShareManager, Dictionary:create()
        share:setObject(content, String:create("hello"), "text")
        share:authorize(1)
        share:authorize(1, function() error("called") end)
        share:oneKeyShareContent(Array:create(), content)
        share:oneKeyShareContent(1, content, function() error("called") end)
        share:showMenuView(Array:create(), content, 1, 2)
        calls = {content:objectForKey("text"), tostring(share:isAuthorizedValid(1))}
    )")) << device.log;
    EXPECT_THAT(calls(), ElementsAre("hello", "false"));
}
