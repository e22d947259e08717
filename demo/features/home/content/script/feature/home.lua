local Kit = require "Kit"
local Net = require "game.Net"

local kDisplay, kHiddenWhileDecorating = 103, 9876
local kCoupleRoom, kLockedRoomPad = 1000, 3
local kLocked, kWrongPassword = 10040, 10041

local function showDisplay(shown)
    local display = Kit.find("Node", kDisplay)
    if display then display:setVisible(shown) end
end

local function takePhotos()
    showDisplay(false)
    director():getRunningScene():addChild(homephotoShare:create(-384), 100)
end
game:listen("ShowPublicUI", function() showDisplay(true) end)

-- The column of buttons that the scripts add to a home's display.
function Global_showCpButton(display)
    local buttons = {}
    local function add(text, clicked)
        buttons[#buttons + 1] = Kit.button(text, 585, Kit.top() - 150 - 65 * #buttons, clicked, "button", 96, 52)
    end
    if Home:getRoom() == kCoupleRoom then
        add("小屋", function() Home:enterOwn() end)
    else
        add("房间", function() Home:listRooms() end)
        if Home:isOwn() then add("花房", function() Courtyard:openFlowerHouse() end) end
        if Home:isOwn() and game:getModel("CPModel"):partner() > 0 then add("爱巢", function() Home:enterCouples() end) end
    end
    add("拍照", takePhotos)
    display:addChild(Kit.menu(unpack(buttons)), 1, kHiddenWhileDecorating)
end

Net.onRefusal(1002, function(code, awaited)
    if awaited and (code == kLocked or code == kWrongPassword) then Home:openPad(kLockedRoomPad) end
    return code == kLocked
end)
