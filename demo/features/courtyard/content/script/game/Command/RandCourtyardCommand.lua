-- The button has asked the server already.
return require "game.Command.Command" (function() end)
