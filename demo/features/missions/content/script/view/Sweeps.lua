-- What all rounds of a sweep have brought together.
local Kit = require "Kit"

local kGold, kExperience = 400002, 400008

return Kit.view("扫荡结果", function(view, rounds)
    local gains, byItem = {}, {}
    local function add(item, count)
        if not byItem[item] then
            byItem[item] = {item = item, count = 0}
            gains[#gains + 1] = byItem[item]
        end
        byItem[item].count = byItem[item].count + count
    end
    for _, round in ipairs(rounds) do
        for _, item in ipairs(round.add_items.items) do add(item.item_id, item.count) end
        add(kExperience, round.add_exp)
        add(kGold, round.add_money)
    end
    view:text("扫荡了 " .. #rounds .. " 次")
    view:list(gains, function(gain)
        return {icon = gain.item, text = ItemXMLManager:getInstance():getItemName(gain.item) .. " x" .. gain.count}
    end)
    view:buttons {{"好的", function() view:close() end}}
end)
