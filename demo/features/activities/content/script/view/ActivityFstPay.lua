local Kit = require "Kit"

local kHub = 106

return {show = function()
    local hub = Kit.find("MainScene", kHub)
    if hub then hub:BtnFirstPay() end
end}
