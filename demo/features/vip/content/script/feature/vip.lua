local Net = require "game.Net"

local kVipGift = 3

-- Native code leaves the reply to a claim to the scripts. At once: the next answer may be the player's own profile, which
-- counts the items too.
Net.beforeReply(1027, "sc_get_reward", function(reply)
    if reply.type ~= kVipGift then return end
    local me = MyTools:GetInstance()
    for _, item in ipairs(reply.reward_items.items) do me:addItemForLua(item.item_id, item.count) end
    me:popItemForLua()
    VIPManager:getInstance():getRewardCallBack()
end)
