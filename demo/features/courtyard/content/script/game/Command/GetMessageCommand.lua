local Net = require "game.Net"

return require "game.Command.Command" (function(type) Net.send(1038, "cs_get_messages", {type = type}) end)
