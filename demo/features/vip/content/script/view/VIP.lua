-- The native VIP view. Its main page is the scripts' to fill: the demo gives diamonds away there.
local Kit = require "Kit"
local Net = require "game.Net"

local kTopUp = 100  -- see Share.h

local function fillMainPage(page)
    local menu = Kit.menu()
    for i, diamonds in ipairs {60, 300, 680, 1280} do
        local y = 250 - 100 * i
        page:addChild(Kit.frame("row", 520, 88, 0, y))
        page:addChild(Kit.sprite("commonItem/400003.png", -205, y, 68))
        page:addChild(Kit.label(diamonds .. "钻石", 26, -90, y))
        local function topUp() Net.sendOnce(1027, "cs_get_reward", {event_id = diamonds, type = kTopUp}) end
        menu:addChild(Kit.button("购买", 180, y, topUp, "gold", 124, 54))
    end
    page:addChild(menu)
    page:addChild(Kit.label("演示中没有支付，钻石直接到账", 20, 0, -240, Kit.faint))
end

return {show = function(_, page)
    if VIPManager:getInstance():getVIPLayer() then return end
    local layer = openVIPLayer(page or VIPLAYER_MAIN)
    if layer then fillMainPage(Kit.child(layer, "Node", 1, 5, 4)) end
end}
