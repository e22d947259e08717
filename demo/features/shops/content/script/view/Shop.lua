-- The native shop of this type, turned to the item where one is named.
return {show = function(_, type, _, item)
    local shops = shopManager:getInstance()
    if item then shops:jumpWithItemIdAndShopType(item, type) else shops:createWithShopType(type) end
end}
