-- The first scene. Settings may name another one to start with: ./play --set start=Gallery
local Kit = require "Kit"
local Logo = {}

function Logo.show()
    local start = setting("start")
    if start ~= "" and start ~= "Logo" then return smgr:showScene(start) end

    local scene = Scene:create()
    scene:addChild(ColorLayer:create(Color4(255, 243, 238, 255)))
    local title = Kit.label("Sprigalla", 84, 320, 600, {225, 120, 140})
    local line = Kit.label("演示", 30, 320, 520)
    for _, label in ipairs {title, line} do
        label:setOpacity(0)
        label:runAction(act:fadeIn(0.4))
        scene:addChild(label)
    end
    scene:runAction(act:sequence {act:delay(1.2), act:call(function() smgr:showScene("Update") end)})
    director():replaceScene(scene)
end

return Logo
