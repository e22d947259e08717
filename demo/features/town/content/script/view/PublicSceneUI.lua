-- The display over a map of the town.
local Kit = require "Kit"
local Net = require "game.Net"

local function opening(class)
    return function() director():getRunningScene():addChild(class:create()) end
end

local function goBack() smgr:showScene("Main") end

local function addNote(view, y, width)
    view.root:addChild(Kit.frame("note", width, 38, 10 + width / 2, y))
    local label = Kit.label("", 22, 10 + width / 2, y, Kit.white)
    view.root:addChild(label)
    return label
end

return Kit.view(nil, function(view)
    local top, bottom = Kit.top(), Kit.bottom()
    view.root:addChild(Kit.frame("title", 300, 60, 160, top - 42))
    local name = Kit.label(MyTools:GetInstance().sc_nowRoomName, 28, 160, top - 41, Kit.white)
    name:enableOutline(Color4(200, 96, 127, 255), 2)
    view.root:addChild(name)

    local digs, treasures = addNote(view, top - 100, 200), addNote(view, top - 144, 200)
    local function refresh()
        local town = PublicMapManager:getInstance()
        digs:setString(("挖宝次数：%d/5"):format(town.todayDigNumber))
        treasures:setString(("剩余宝藏：%d个"):format(town:getDigNumber(town.currentPublicSceneMapID)))
    end
    refresh()
    game:listen("UpdataDig", refresh, view)
    game:listen("UpdataNum", refresh, view)
    Net.onReply(1007, "sc_get_common_data", refresh, view)

    local function button(picture, x, y, clicked) return Kit.iconButton("ui/" .. picture .. ".png", x, y, clicked) end
    view.root:addChild(Kit.menu(
        Kit.button("换线", 380, top - 42, opening(popupSelectFBLine), "button", 120, 54),
        button("townUI/clues", 590, top - 56, opening(PublicSceneClueBoard)),
        button("townUI/event", 590, top - 160, opening(PublicSceneEventBoard)),
        button("mainUI/mainUI_chatIcon", 50, bottom + 56, function()
            CChatProxy:getInstancePtr():openOrClosePanel(director():getRunningScene(), CChatProxy.ChatChannel_Common)
        end),
        button("townUI/maps", 490, bottom + 56, function() PublicSceneEntry:checkToCreate() end),
        button("homeUI/homeUI_zhijiemian", 590, bottom + 56, goBack)))
end)
