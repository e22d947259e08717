-- Who do you want to be?
local Kit = require "Kit"
local Net = require "game.Net"
local Session = require "game.Session"

local kBoy, kGirl = 0, 1
local kOutfits = {[kBoy] = {201206, 200030, 200410, 200412, 200513}, [kGirl] = {200005, 200022, 200660, 200662}}
local kStageHeight, kLongestName = 400, 6

local function showFigure(stage, sex)
    stage:removeAllChildren()
    local figure = heroShowLayer:create(sex)
    for _, cloth in ipairs(kOutfits[sex]) do figure:dressClothById(cloth, false, false) end
    figure:setHeroShowLayerTouchFlag(false)
    local body = tolua.cast(figure.sn, "Node")
    body:setScale(0.48)
    body:setPosition(0, -kStageHeight / 2 + 16)
    stage:addChild(figure)
end

local function addNameField(view, suggest)
    local line = view:add(Node:create(), 60)
    local field = EditBox:create(Size(340, 60), NineSlice:create("ui/kit/field.png"))
    field:setFont(Kit.font, 28)
    field:setFontColor(Color3:create(unpack(Kit.ink)))
    field:setPlaceHolder("给自己起个名字")
    field:setMaxLength(kLongestName)
    field:setPosition(-90, 0)
    line:addChild(field)
    line:addChild(Kit.menu(Kit.button("换个名字", 178, 0, suggest, "gold", 164, 60)))
    return field
end

return Kit.view("创建角色", function(view)
    local sex, names, field, before = kGirl, {}, nil, nil
    local stage = view:add(Node:create(), kStageHeight)
    stage:addChild(Kit.frame("panel", 520, kStageHeight, 0, 0))
    local figure, choices = Node:create(), Kit.menu()
    stage:addChild(figure)
    stage:addChild(choices)

    local function choose(chosen)
        sex = chosen
        showFigure(figure, sex)
        choices:removeAllChildren()
        for one, text in pairs {[kGirl] = "女孩", [kBoy] = "男孩"} do
            local x = one == kGirl and -190 or 190
            choices:addChild(Kit.button(text, x, 0, function() choose(one) end, one == sex and "button" or "plain", 110, 60))
        end
    end
    choose(kGirl)

    local function suggest()
        if #names > 0 then return field:setText(table.remove(names, 1)) end
        before = field:getText()
        Net.send(5, "cs_get_nick_unused", {count = 10})
    end
    field = addNameField(view, suggest)
    Net.onReply(5, "sc_get_nick_unused", function(reply)
        names = reply.nicks
        if #names > 0 and field:getText() == before then suggest() end  -- else the player has typed one meanwhile
    end, view)
    suggest()

    view:buttons {{"开始", function()
        if not CommonUtils:isNameAccept(field:getText()) then return end
        Net.sendOnce(2, "cs_create_role", {sex = sex, nick = field:getText(), server_id = Session.server})
    end}}
end)
