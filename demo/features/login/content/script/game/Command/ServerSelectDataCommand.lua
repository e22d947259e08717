return require "game.Command.Command" (function(...) require("game.Session").offer(...) end)
