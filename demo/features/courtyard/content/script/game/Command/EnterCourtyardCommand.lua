local Net = require "game.Net"

return require "game.Command.Command" (function(owner) Net.send(1200, "cs_courtyard_enter", {userid = owner}) end)
