local Net = require "game.Net"
local takeReward = require "game.TakeReward"

local kVipGift = 3

Net.beforeReply(1027, "sc_get_reward", function(reply)
    if reply.type ~= kVipGift then return end
    takeReward(reply.reward_items.items)
    VIPManager:getInstance():getRewardCallBack()
end)
