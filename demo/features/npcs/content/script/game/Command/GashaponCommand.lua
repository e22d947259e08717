-- A draw at a character's bubble machine. The server refuses one that the player cannot pay.
local Net = require "game.Net"

return require "game.Command.Command" (function(machine) Net.send(1006, "cs_get_gashon", {product_id = machine}) end)
