local Kit = require "Kit"

local kHub = 106

emgr:listen("REFRESH_MENU_LOCK_FLAG", function()  -- values have come
    local hub = Kit.find("MainScene", kHub)
    if not hub then return end
    hub:SignrefreshBtn()
    hub:FirstRechargeFreshBtn()
end)
