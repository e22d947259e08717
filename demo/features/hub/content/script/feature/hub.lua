local Kit = require "Kit"

local kHub = 106

emgr:listen("REFRESH_MENU_LOCK_FLAG", function()  -- values have come
    local hub = Kit.find("MainScene", kHub)
    if not hub then return end
    hub:SignrefreshBtn()
    hub:FirstRechargeFreshBtn()
end)

-- What native code says of a screen that nobody has built yet: the player hears of those that a button leads to.
local unbuilt = {
    ["PublicSceneEntry::checkToCreate"] = "小镇",
    ["NPCManager::create_NPC_List_Layer"] = "邻居",
}
function onNotBuilt(what)
    local name = unbuilt[what:match("([%w_]+::[%w_]+)%(")]
    if name then tipS:create(name .. "还没有开放", 0) end
end
