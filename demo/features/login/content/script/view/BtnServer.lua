-- Below the button to enter. The demo has one server, and so only its account is to be chosen.
local Kit = require "Kit"

local kLoginServer = 1

return Kit.view(nil, function(view)
    local function change()
        if MyTools:GetInstance().sc_nowServer > kLoginServer then return end  -- this account is on its way in
        view:close()  -- until the other account's list of servers has come
        pmgr:changeAccount()
    end
    view.root:addChild(Kit.menu(Kit.button("切换账号", 320, Kit.bottom() + 150, change, "plain", 180, 54)))
end)
