local Net = require "game.Net"
local Session = require "game.Session"

local tools = MyTools:GetInstance()

game:listen("NetConnected", Session.connected)
game:listen("NetDisconnected", function(reason) print("offline: " .. reason) end)

-- Who has no role on this server creates one now: no fault that the player has to be told of. All others may try again.
local kNoRole = 7
Net.onRefusal(1, function(result)
    if result == kNoRole then return true end
    smgr:showView("BtnServer", "again")
end)

Net.onReply(2, "sc_create_role", function()
    smgr:closeView("CreateRole")
    Session.connected()  -- the list once more, now with the role
end)

Net.onReply(3, "sc_get_online_info", function()
    tools:setUSEENCRYPTION(setting("cipher.key") ~= "")
    local client = GameNetDelegate:sharedDelegate()
    client:disconnect()
    client:connectWithHost(tools.sc_nowServerIP, tools.sc_nowServerPort)
end)

-- Features that fetch something after the login listen to "LoggedIn"; a login anew after a lost line is none.
Net.onReply(1000, "sc_enter_srv", function(reply)
    if reply.ret ~= 0 then return pmgr:login() end  -- no such role: once more from the account
    smgr:showScene("Main")
    tools:getCommonServerInfo()
    game:sendNotification("LoggedIn")
end)

function Global_get_CurServerId() return Session.server end
function Global_get_CurServerName() return "演示" end
function Global_get_CurUserId() return Session.user end
function Global_call_resetServerPlayerInfo() Session.user = 0 end
function Global_call_setLoginServerURL()
    tools.sc_nowServerIP = setting("login.host")
    tools.sc_nowServerPort = tonumber(setting("login.port")) or 0
end

-- The account. The demo server takes everybody whom the channel lets in.
pmgr = {}
local kSecond, asSecond = "8", false  -- the channel has one account; the demo brings another

function pmgr:changeAccount()
    asSecond = not asSecond
    self:login()
end

function pmgr:login()
    NativeChannelManager:setHandler(function(report)
        if report.action ~= "Login" then return end
        if asSecond then report.userId, report.userName = kSecond, kSecond end
        local account = Array:create()
        for _, text in ipairs {report.userId, report.userName, report.session} do
            account:addObject(String:create(text))
        end
        -- The button to enter comes with the list of servers (game/Session.lua): before that it would lead nowhere.
        GameEventListener:getInstance():dispatcherEvent("LoginFromLua", account)
    end)
    NativeChannelManager:login()
end

_G["goto"] = {login = function() LoginScene:scene() end}
