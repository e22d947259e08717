-- The native calendar, as the common data has it now. It takes the place of the one that is open.
local Kit = require "Kit"

local kTag, kDaysSigned, kSignedToday, kTotalGiftsTaken = 252, 70000028, 11000004, 70000031

return {show = function()
    local data, scene = commonDataManager:getInstance(), director():getRunningScene()
    local calendar = CheckIn:create(data:getCommonDataValue(kDaysSigned), data:getCommonDataValue(kSignedToday),
                                    data:getCommonDataValue(kTotalGiftsTaken))
    if not calendar then return end
    local old = Kit.find("Node", kTag)
    scene:addChild(calendar, 100, kTag)
    if not old then return end
    calendar:setZOrder(old:getZOrder())
    old:removeFromParent()
end}
