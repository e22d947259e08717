local Net = require "game.Net"

Net.onReply(1007, "sc_get_common_data", function(reply)
    if reply.extra_data == COMMON_DATA_SIGN then smgr:showView("CheckIn") end
end)
