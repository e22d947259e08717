-- Below the button to enter. The demo has one server, and so only its account is to be chosen; "again" when the server
-- has refused it.
local Kit = require "Kit"

local kLoginServer = 1

local function isEntering()
    local client = GameNetDelegate:sharedDelegate()
    return MyTools:GetInstance().sc_nowServer > kLoginServer and
        (not client:isConnected() or client:isPending(1000, 0))
end

return Kit.view(nil, function(view, kind)
    local isRefused = kind == "again"
    local function choose()
        if isEntering() then return tipS:create("正在进入游戏，请稍候", 0) end
        view:close()  -- until the list of servers has come
        if isRefused then pmgr:login() else pmgr:changeAccount() end
    end
    local text = isRefused and "重新登录" or "切换账号"
    view.root:addChild(Kit.menu(Kit.button(text, 320, Kit.bottom() + 150, choose, "plain", 180, 54)))
end)
