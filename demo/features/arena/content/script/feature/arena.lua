-- A won duel may change the player's rank: the playback shows it, and the start screen.
local Net = require "game.Net"

Net.onReply(1062, "sc_arena_start_pk", function(reply)
    local lead = 0
    for _, round in ipairs(reply.round_list and reply.round_list.round_info or {}) do
        lead = lead + round.user_info.final_score - round.competitor_info.final_score
    end
    local season = searchEmenyDat:getInstance():getSelfSeasonRank()
    if lead < 0 or not season then return end
    local member = tostring(MyTools:GetInstance():getSelfUserId())
    Net.send(1021, "cs_cache_get_rank", {rank_key = "2:" .. season.rank_id, member = member})
end)
