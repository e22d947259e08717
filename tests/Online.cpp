#include "tests/Online.h"

#include <chrono>
#include <thread>

#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"
#include "online.pb.h"

static const char* const scripts = R"(
heard = ""
received = ""
answer = "true,true"
local function hear(_, name, ...)
    for _, value in ipairs{...} do name = name .. " " .. tostring(value) end
    heard = heard .. name .. "\n"
    if name == "NetConnected" then connected() end
end
function connected() end
local deaf = setmetatable({}, {__index = function() return function() end end})
game = {sendNotification = hear, removeAllController = function() end, getModel = function() return deaf end}
smgr, pmgr = deaf, deaf
emgr = {dispatch = hear}
statMgr = {print = hear}
Notification = setmetatable({}, {__index = function(_, name) return name end})
_G["goto"] = {login = "login"}
function onMessageReceivedLua(cmd, ret, body, seq)
    received = received .. cmd .. "/" .. ret .. " "
    return answer
end
function Global_get_CurServerId() return 1 end
function Global_get_CurUserId() return "10001" end
function Global_get_CurServerName() return "Demo" end
for _, name in ipairs{"ServerSelectData", "CleanLuaModel"} do
    package.loaded["game.Command." .. name .. "Command"] = {new = function(...)
        hear(nil, name, ...)
        return deaf
    end}
end
)";

bool Online::readSettings() {
    Files::get().setAssetFolder(DEMO_CONTENT);
    Settings::get().reload();
    return true;
}

void Online::SetUp() {
    Device::SetUp();
    lua::openBindings(ScriptEngine::get().getState(),
                      [](std::string_view group) { return group == "net" || group == "app"; });
    run(scripts);
    director().replaceScene(Scene::create());  // where dialogs can open
    frame();
}

void Online::TearDown() {
    MyTools::GetInstance()->sc_nowServer = 0;
    client->restartGame();  // the client outlives the test
    EXPECT_EQ(server.getComplaints(), "");
    destroyDirector();
    MyTools::destoryInstance();
    ScriptEngine::destroy();
    Device::TearDown();
}

void Online::run(const std::string& statements) {
    ASSERT_TRUE(ScriptEngine::get().runString(statements)) << device.log;
}

std::string Online::heard() {
    auto text = ScriptEngine::get().getGlobal("heard");
    auto* string = dynamic_cast<String*>(text.get());
    return string ? string->value : "";
}

void Online::frame(float seconds) {
    device.now += static_cast<int64_t>(seconds * 1000);
    director().runFrame(seconds);
}

bool Online::until(const std::function<bool()>& condition) {
    for (int i = 0; i < 5000; ++i) {
        if (condition()) return true;
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

// The server sees a connection a moment later than the client.
bool Online::connectedAfter(int connections) {
    return until([&] { return client->isConnected() && server.connections() > connections; });
}

void Online::connect() {
    int before = server.connections();
    ASSERT_TRUE(client->connectWithHost(server.getHost(), server.getPort()));
    ASSERT_TRUE(connectedAfter(before));
}

bool Online::reconnected() { return connectedAfter(server.connections()); }

void Online::enter() {
    {
        auto player = server.player();
        player->userId = 10'001;
        player->nick = "Mira";
    }
    connect();
    MyTools::GetInstance()->sc_session = "demosession00001";
    client->CS_Enter_Srv(10'001, "demosession00001", 1);
    ASSERT_TRUE(until([] { return MyTools::GetInstance()->sc_nowServer == 3; })) << device.log;
}

void Online::receive(int cmd, int ret, const std::string& body) {
    exchange(cmd, [&] { server.push(cmd, ret, body); });
}

void Online::exchange(int cmd, const std::function<void()>& request) {
    auto count = [&] {
        std::size_t lines = 0;
        std::string line = "cmd=" + std::to_string(cmd) + ",ret=";
        for (auto at = device.log.find(line); at != std::string::npos; at = device.log.find(line, at + 1)) ++lines;
        return lines;
    };
    std::size_t before = count();
    request();
    ASSERT_TRUE(until([&] { return count() > before; })) << "command " << cmd << " never came";
}
