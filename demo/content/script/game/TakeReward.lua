-- Native code leaves what answer 1027 lists to the scripts: it goes into the bag, and is shown. Do it in Net.beforeReply:
-- the next answer may be the player's own profile, which counts the items too.
--
--   require "game.TakeReward" (reply.reward_items.items)
return function(items)
    local me, sums = MyTools:GetInstance(), {}
    for _, item in ipairs(items) do
        sums[item.item_id] = (sums[item.item_id] or 0) + item.count
        me:addItemForLua(item.item_id, sums[item.item_id])  -- in place of an earlier count
    end
    me:popItemForLua()
end
