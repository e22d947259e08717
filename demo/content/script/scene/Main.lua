-- The hub. Native code builds it and its buttons; the scripts bring what the server answers.
local Kit = require "Kit"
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

-- The demo's own button, between those for friends and for the chat.
local function addCamera(scene)
    local camera = MenuItemSprite:create(Sprite:create("ui/mainUI/mainUI_photoIcon.png"))
    camera:setPosition(50, Kit.top() - 590)
    camera:onClick(function() smgr:showView("Photo") end)
    scene:getChildByTag(kHub):addChild(Kit.menu(camera), 0, 110)
end

return {show = function(opens)
    local scene = MainScene:scene(opens or 0)
    addCamera(scene)
    director():replaceScene(scene)
end}
