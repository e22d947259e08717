local Net = require "game.Net"

local kShopping = 71001001
local proxies = {CAchieveProxy, CHandBookProxy}  -- by the type of reward

Net.onReply(1005, "sc_buy_product", function() CAchieveProxy:getInstancePtr():netCallBackAchieveChange(kShopping) end)

Net.onReply(1027, "sc_get_reward", function(reply)
    local proxy = proxies[reply.type]
    if not proxy then return end
    local me = MyTools:GetInstance()
    for _, item in ipairs(reply.reward_items.items) do me:addItemForLua(item.item_id, item.count) end
    me:popItemForLua()
    proxy:getInstancePtr():netCallbackRewardSuccess(reply.event_id)
end)
