local Net = require "game.Net"
local takeReward = require "game.TakeReward"

local kPushed = 0  -- the kind of common data that nobody asked for
local proxies = {CAchieveProxy, CHandBookProxy}  -- by the type of reward

Net.onReply(1007, "sc_get_common_data", function(reply)
    if reply.extra_data ~= kPushed then return end
    local achievements = CAchieveProxy:getInstancePtr()
    for _, data in ipairs(reply.common_datas) do
        if achievements:getAchieveInfoByID(data.data_key) then
            achievements:netCallBackAchieveChange(data.data_key)
            achievements:reflashById(data.data_key)
        end
    end
end)

Net.beforeReply(1027, "sc_get_reward", function(reply)
    local proxy = proxies[reply.type]
    if not proxy then return end
    takeReward(reply.reward_items.items)
    proxy:getInstancePtr():netCallbackRewardSuccess(reply.event_id)
end)
