return require "game.Command.Command" (function() end)
