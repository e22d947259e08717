local Kit = require "Kit"
local Net = require "game.Net"

local kCheckIn = 252

Net.onReply(1007, "sc_get_common_data", function(reply, awaited)
    if reply.extra_data == COMMON_DATA_SIGN and (awaited or Kit.find("Node", kCheckIn)) then smgr:showView("CheckIn") end
end)
