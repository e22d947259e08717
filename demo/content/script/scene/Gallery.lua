-- One of each thing that the engine draws:  ./play --set start=Gallery
local Kit = require "Kit"
local Gallery = {}

local function figures(scene)
    local dancer = Armature:create("nanzhuang(zhengmian)")
    if dancer then
        dancer:setPosition(150, Kit.bottom() + 450)
        dancer:play("tiaowu1")
        scene:addChild(dancer)
    end
    local girl = LuaSpine and LuaSpine:createWithJson("character/fernkinnv.json", "character/fernkinnv.atlas")
    if girl then
        girl:setScale(0.5)
        girl:setPosition(520, Kit.bottom() + 330)
        girl:setAnimation(0, "daiji1", true)
        scene:addChild(girl, 1)
    end
    return girl
end

local function dresses(girl)
    local suits = {{"200628-1107", "200628-207", "200628-40701"}, {"200660-1107", "200660-207", "200660-40701"}}
    local next = 0
    return function()
        next = next % #suits + 1
        for _, name in ipairs(suits[next]) do girl:setAttachment(name:match("-(.+)"), name) end
    end
end

local function rows()
    local function fill(cell, row)
        cell:addChild(Kit.frame("row", 270, 56, 135, 30))
        cell:addChild(Kit.label("第" .. row + 1 .. "行", 24, 135, 30))
    end
    local list = TableView:create(Size(270, 240), Size(270, 60), function() return 20 end, fill, function(_, row)
        print("row", row + 1)
    end)
    list:setPosition(40, Kit.bottom() + 160)
    return list
end

-- A picture behind a round hole.
local function keyhole()
    local corners = CCDrawArray:create()
    for i = 0, 23 do
        local angle = i * math.pi / 12
        corners:addPoint(60 * math.cos(angle), 60 * math.sin(angle))
    end
    local hole = DrawNode:create()
    hole:drawPointArray(corners, Color4(255, 255, 255, 255), 0, Color4(0, 0, 0, 0))
    local view = ClippingNode:create(hole)
    for i = -3, 3 do
        local stripe = ColorLayer:create(Color4(130, 190, 200, 255), Size(12, 200))
        stripe:setPosition(i * 24 - 6, -100)
        view:addChild(stripe)
    end
    return view
end

-- What native code shows when the player gets something.
local function gifts()
    local player = MyTools:GetInstance()
    local reward = Kit.button("领奖励", 500, Kit.bottom() + 280, function()
        for item, count in pairs {[200660] = 1, [300012] = 3, [400002] = 500} do player:addItemForLua(item, count) end
        player:popItemForLua()
    end)
    local level = Kit.button("升级", 500, Kit.bottom() + 190, function() player:setExp(600, 500) end)
    return Kit.menu(reward, level)
end

function Gallery.show()
    local scene = Scene:create()
    scene:addChild(Kit.screen("你好，引擎"))

    local panel = NineSlice:create("ui/kit/panel.png")
    if panel then
        panel:setPreferredSize(Size(290, 270))
        panel:setPosition(175, Kit.bottom() + 280)
        scene:addChild(panel)
    end
    scene:addChild(rows(), 1)

    local girl = figures(scene)
    local picture = Sprite:create("ui/kit/star.png")
    if picture then
        picture:setPosition(345, Kit.top() - 140)
        picture:runAction(act:repeatForever(act:rotateBy(4, 360)))
        scene:addChild(picture)
    end
    local hole = keyhole()
    hole:setPosition(345, Kit.top() - 270)
    scene:addChild(hole)
    if girl then scene:addChild(Kit.menu(Kit.button("换衣服", 500, Kit.bottom() + 100, dresses(girl))), 2, 2) end
    local board = Kit.button("活动", 230, Kit.bottom() + 100, function()
        require "ui.PanelActive"
        PanelActive:openByID(1)
    end)
    scene:addChild(Kit.menu(board), 2, 3)
    scene:addChild(gifts(), 2, 4)
    scene:addChild(Kit.menu(Kit.backButton(function() smgr:showScene("Toolbox") end)), 2)
    director():replaceScene(scene)
end

return Gallery
