-- The first scene. Settings may name another one to start with: ./play --set start=Gallery
local Kit = require "Kit"
local Logo = {}

function Logo.show()
    local start = setting("start")
    if start ~= "" and start ~= "Logo" then return smgr:showScene(start) end

    local scene = Scene:create()
    scene:addChild(Kit.sprite("ui/kit/backdrop.png", 320, 568))
    local title = Kit.sprite("picture/title_login.png", 320, 600)
    local line = Kit.label("演示", 30, 320, 505)
    for _, part in ipairs {title, line} do
        part:setOpacity(0)
        part:runAction(act:fadeIn(0.4))
        scene:addChild(part)
    end
    scene:runAction(act:sequence {act:delay(1.2), act:call(function() smgr:showScene("Update") end)})
    director():replaceScene(scene)
end

return Logo
