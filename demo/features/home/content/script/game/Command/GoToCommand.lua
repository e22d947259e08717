return require "game.Command.Command"(function() Home:enterOwn() end)
