#include <gmock/gmock.h>

#include "Classes/net/cmd/Player.h"
#include "engine/script/ScriptEngine.h"
#include "online.pb.h"
#include "tests/fixtures/Stage.h"

namespace {

class DemoScripts : public EmptyStage {
protected:
    void run(const std::string& statements) { ASSERT_TRUE(ScriptEngine::get().runString(statements)) << device.log; }
    std::string value(const std::string& expression) {
        run("function value() return " + expression + " end");
        return ScriptEngine::get().callGlobal("value", {}).text();
    }
};

}  // namespace

TEST_F(DemoScripts, CodeMessagesAsTheServerDoes) {
    onlineproto::sc_enter_srv sent, back;
    sent.mutable_user_info()->set_nick("米拉");
    sent.mutable_user_info()->set_money(4'000'000'000);
    sent.mutable_item_list()->add_items()->set_count(-3);
    sent.mutable_item_list()->add_items()->set_item_id(300'002);
    ScriptEngine::get().setGlobal("bytes", sent.SerializePartialAsString());
    run("Message = require 'game.Message' reply = Message.decode('sc_enter_srv', bytes)");
    EXPECT_EQ(value("table.concat({reply.user_info.nick, reply.user_info.money, reply.item_list.items[1].count, "
                    "#reply.cloth_list.cloths, reply.user_info.exp}, ' ')"),
              "米拉 4000000000 -3 0 0");

    ASSERT_TRUE(back.ParsePartialFromString(value("Message.encode('sc_enter_srv', reply)")));
    EXPECT_EQ(back.user_info().nick(), "米拉");
    EXPECT_EQ(back.item_list().items(0).count(), -3);
    EXPECT_EQ(back.item_list().items(1).item_id(), 300'002u);
    EXPECT_THAT(value("select(2, pcall(Message.encode, 'cs_get_reward', {typ = 1}))"),
                testing::HasSubstr("no field typ"));
}

TEST_F(DemoScripts, AllListenersHearOfAReplyUntilTheirViewCloses) {
    login();
    play(3);  // the hub has loaded
    run(R"(
        Net, heard = require "game.Net", ""
        local function note(who) return function(reply) heard = heard .. who .. reply.extra_data .. " " end end
        Net.onReply(1007, "sc_get_common_data", function(reply) if reply.extra_data > 90 then note("a")(reply) end end)
        View = require("Kit").view("礼物", function(view)
            view:text("每天可以领一次，别忘了。")
            view:list({200660, 300002, 400003}, function(id)
                return {icon = id, text = ItemXMLManager:getInstance():getItemName(id), note = "x1", button = "领取", onTap = print}
            end)
            view:buttons {{"算了", function() view:close() end, "plain"}, {"全部领取", print}}
            Net.onReply(1007, "sc_get_common_data", function(reply) if reply.extra_data > 90 then note("b")(reply) end end, view)
        end)
        View.show()
        Net.fetch(91, {})
    )");
    ASSERT_TRUE(playUntil([&] { return value("heard") != ""; }));
    savePicture("script_view");
    run("View.close() Net.fetch(92, {})");
    ASSERT_TRUE(playUntil([&] { return value("heard") != "a91 b91 "; }));
    EXPECT_EQ(value("heard"), "a91 b91 a92 ");
}
