-- Who do you want to be?
local Kit = require "Kit"
local Session = require "game.Session"
local CreateRole = {}

local function button(text, x, y, clicked) return Kit.menu(Kit.button(text, x, y, clicked)) end

function CreateRole.show()
    CreateRole.close()
    local layer = ColorLayer:create(Color4(255, 243, 238, 235))
    local names, shown, sex = {"Mira"}, 1, 1
    local name, choice = Kit.label(names[1], 48, 320, 700), Kit.label("女", 36, 320, 620)
    layer:addChild(name)
    layer:addChild(choice)
    layer:addChild(button("换个名字", 180, 500, function()
        shown = shown % #names + 1
        name:setString(names[shown])
    end))
    layer:addChild(button("男 / 女", 460, 500, function()
        sex = 1 - sex
        choice:setString(sex == 1 and "女" or "男")
    end))
    layer:addChild(button("开始", 320, 380, function() Session.createRole(sex, names[shown]) end))
    director():getRunningScene():addChild(layer, 100)
    CreateRole.layer = layer
    Session.suggestNames(function(found)
        names, shown = found, 1
        name:setString(names[1])
    end)
end

function CreateRole.close()
    if CreateRole.layer then CreateRole.layer:removeFromParent() end
    CreateRole.layer = nil
end

return CreateRole
