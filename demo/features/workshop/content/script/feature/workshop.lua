local Net = require "game.Net"

-- A dyed cloth goes on where the old one was, while the hub's figure stands behind the workshop.
Net.onReply(1009, "sc_set_cloth_state", function(reply)
    if not require("Kit").find("MainScene", 106) then return end
    for _, cloth in ipairs(reply.cloths) do
        if cloth.target_type == 1 then
            GameEventListener:getInstance():dispatcherEvent("DRESSUP_CLOTH", String:create(tostring(cloth.cloth_id)))
        end
    end
end)
