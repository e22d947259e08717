-- What follows a graded mission and a sweep. Progress moves only with the server's values, so they are fetched again.
local Net = require "game.Net"

local function fetchProgress() MissionManager:getInstance():sendAllMissionKeyToServer() end

Net.onReply(1010, "sc_checkpoint_grade", function(reply, awaited)
    if not awaited then return fetchProgress() end
    local tools, missions = MyTools:GetInstance(), MissionManager:getInstance()
    local rewards, exp, gold = {}, 0, 0
    for _, round in ipairs(reply.items) do
        exp, gold = exp + round.add_exp, gold + round.add_money
        for _, item in ipairs(round.add_items.items) do rewards[#rewards + 1] = item.item_id .. "/" .. item.count end
    end
    missions:cleanGateRecordInfo()
    missions:setrecordGateId(tools.fittingRoomWorld)
    missions:setrecordMissionId(tools.fittingRoomMission)
    missions:setrecordMissionType(tools.fittingRoomType)
    missions:setrecordScore(reply.total_score)
    missions:setrecordEvaluation(reply.level_evaluation)
    missions:setrecordExp(exp)
    missions:setrecordRewardGold(gold)
    missions:setMissionScore(reply.total_score, reply.level_evaluation)
    fetchProgress()
    showTimeScene:createShowTimeScene(reply.total_score, reply.level_evaluation, table.concat(rewards, ";"), exp, gold)
end)

Net.onReply(1013, "sc_checkpoint_cleanout", function(reply, awaited)
    fetchProgress()
    if awaited then smgr:showView("Sweeps", reply.items) end
end)

Net.onReply(1044, "sc_buy_faerie_times", fetchProgress)
