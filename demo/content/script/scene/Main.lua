-- The hub. Native code builds it and its buttons; the scripts bring what the server answers.
local Session = require "game.Session"

local kHub, kSignIn = 106, 14

local function hub()
    local scene = director():getRunningScene()
    local layer = scene and scene:getChildByTag(kHub)
    return layer and tolua.cast(layer, "MainScene")
end

function emgr.listeners.REFRESH_MENU_LOCK_FLAG()  -- values have come
    local hub = hub()
    if not hub then return end
    hub:SignrefreshBtn()
    hub:FirstRechargeFreshBtn()
end

-- The first field of the answer tells what the values are for.
Session.replies[1007] = function(body)
    if body:byte(2) == kSignIn then smgr:showView("CheckIn") end
end

return {show = function(opens) director():replaceScene(MainScene:scene(opens or 0)) end}
