local Net = require "game.Net"

return require "game.Command.Command" (function(pot, price, early)
    Net.send(1202, "cs_courtyard_harvest", {pot = pot, type = early, need_money = price})
end)
