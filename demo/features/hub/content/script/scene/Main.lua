-- The hub. Native code builds it and its buttons. Features that add to it listen to "HubShown", which hands them its
-- layer before it is on the stage.
local Kit = require "Kit"

local kHub = 106

return {show = function(opens)
    local scene = MainScene:scene(opens or 0)
    local hub = Kit.child(scene, "MainScene", kHub)
    -- The demo's own button, between those for friends and for the chat.
    local camera = Kit.iconButton("ui/mainUI/mainUI_photoIcon.png", 50, Kit.top() - 590, function() smgr:showView("Photo") end)
    hub:addChild(Kit.menu(camera), 0, 110)
    game:sendNotification("HubShown", hub)
    director():replaceScene(scene)
end}
