#include <gmock/gmock.h>

#include "Classes/app/ScriptModules.h"
#include "Classes/core/player/MyTools.h"
#include "engine/script/ScriptEngine.h"
#include "tests/fixtures/Screen.h"
#include "tests/fixtures/Scripts.h"

using testing::HasSubstr;

namespace {

// Scripts with all classes of the game, and none of its content.
struct Bindings : Device {
    void SetUp() override {
        Device::SetUp();
        lua_State* state = ScriptEngine::get().getState();
        tolua_Client_open(state);
        luaopen_Manual(state);
    }
    void TearDown() override {
        ScriptEngine::destroy();
        MyTools::destoryInstance();
        Device::TearDown();
    }
};

TEST_F(Bindings, NamesOfEachKindWork) {
    struct {
        const char* body;
        const char* result;
    } cases[] = {
        {"local item = strMyToolItem() item.itemId = 7.9 return item.itemId, item.isNew", "7 true"},
        {"return has_bit(4, 3), get_random_num(3, 3), get_random_num(1)", "true 3 0"},
        {"return MyTools:GetInstance() == MyTools:GetInstance()", "true"},
        {"return MyTools:GetInstance():replace_all('a-b', '-', '+')", "a+b a+b - +"},
        {"return CCHttpClient:createHttpRequestWithoutStart(function() end, 'http://localhost/'):getErrorCode()", "0"},
        {"NativeChannelManager:setHandler(function(report) said = report.action end) NativeChannelManager:initSdk() "
         "NativeChannelManager:setHandler(function() end) return said",
         "InitSdk"},
    };
    for (auto& [body, result] : cases) EXPECT_EQ(evaluate(body), result) << body;
    EXPECT_THAT(evaluate("MyTools:GetInstance():addItem('cap', true, true)"),
                HasSubstr("error in function 'addItem'."));
    // To scripts the panels' models are no engine objects.
    EXPECT_THAT(evaluate("GameEventListener:getInstance():postNotification('', CProgressProxy:getInstancePtr())"),
                HasSubstr("error in function 'postNotification'."));
}

TEST_F(Bindings, FieldsOfRecordsAreListsThatScriptsPutIn) {
    auto* me = MyTools::GetInstance();
    me->hopeidList = {31, 32};
    me->roomUsers = {{.userId = 5}, {.userId = 6}, {.userId = 7}};
    EXPECT_EQ(evaluate("local me = MyTools:GetInstance() "
                       "me.story_myClothesID = me.hopeidList me.story_myClothesUniqueID = me.hopeidList "
                       "me.sc_userList_count = 1 return me.sc_userList_count"),
              "1");
    ASSERT_EQ(me->storyClothes.size(), 2u);
    EXPECT_EQ(me->storyClothes[1].itemId, 32);
    EXPECT_EQ(me->storyClothes[1].uid, 32);
    EXPECT_EQ(me->roomUsers.back().userId, 5);
}

}  // namespace
