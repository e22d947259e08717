-- The arena's ranking, from its start screen.
local Kit = require "Kit"
local Net = require "game.Net"

return Kit.view("竞技场排行", function(view)
    view.root:setZOrder(301)  -- the start screen lies at 300
    local list = view:list({}, function(row)
        return {text = row.rank_info.rank .. ".  " .. row.user_info.nick, note = "竞技积分 " .. row.rank_info.score}
    end)
    Net.onReply(1100, "sc_get_common_rank_list", function(reply) list:show(reply.rank_list.rank_details) end, view)
    Net.send(1100, "cs_get_common_rank_list", {type = 2, start = 0, ["end"] = 49, sub_type = 0})
end)
