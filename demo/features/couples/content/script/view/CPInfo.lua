-- The own couple (page 1), another player's (2), or the ways to find a partner (4).
local Kit = require "Kit"
local Net = require "game.Net"

local kAnothers, kForParting, kCandidates = 2, 6, 1

return Kit.view("情侣", function(view, _, page, player)
    local couple = game:getModel("CPModel")
    local function leaving(deed)
        return function()
            view:close()
            deed()
        end
    end
    local function state() return couple:partner() .. "/" .. couple:intimacy() end
    local shown = state()
    Net.onReply(1007, "sc_get_common_data", function()
        if state() ~= shown then smgr:showView("CPInfo", "window", page, player) end
    end, view)
    view:add(Kit.sprite("commonItem/300002.png", 0, 0), 100)
    if page == kAnothers then
        view:text(couple:short(player.name) .. "和" .. couple:nickOf(player.cpId) .. "是一对")
    elseif couple:partner() > 0 then
        view:text("你们的亲密度：" .. couple:intimacy())
        view:text("情侣等级：" .. couple:level())
        view:buttons {{"解除关系", leaving(function()
            Net.send(1024, "cs_get_user_simple_info", {userid = {couple:partner()}, extra_data = kForParting})
        end), "plain"}}
    else
        view:text("你还没有情侣")
        view:buttons {{"向好友表白", leaving(function() requestFriendList(kCandidates, false) end)},
                      {"寻找有缘人", leaving(function() Net.send(1155, "cs_get_user_encounter_info") end)}}
    end
end)
