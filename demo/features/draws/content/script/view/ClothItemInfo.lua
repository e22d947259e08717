-- The card of an item.
local Kit = require "Kit"

return Kit.view("物品", function(view, _, itemId)
    local items = ItemXMLManager:getInstance()
    view:add(Kit.sprite(items:getIcon(itemId), 0, 0, 130), 140)
    view:text(items:getItemName(itemId))
    view:text("拥有 " .. MyTools:GetInstance():getItemNum(itemId))
end)
