local Kit = require "Kit"
local Net = require "game.Net"

local kHiddenWhileDecorating, kLockedRoomPad = 9876, 3

function Global_showCpButton(display)
    local function takePhotos() director():getRunningScene():addChild(homephotoShare:create(-384), 100) end
    display:addChild(Kit.menu(Kit.button("房间", 585, Kit.top() - 150, function() Home:listRooms() end, "button", 96, 52),
                              Kit.button("拍照", 585, Kit.top() - 215, takePhotos, "button", 96, 52)),
                     1, kHiddenWhileDecorating)
end

-- The server has one code for a locked room and for one that doesn't exist.
Net.onRefusal(1002, function() Home:openPad(kLockedRoomPad) end)
