return require "game.Command.Command"(function(_, _, id, sex) NativeSceneManager:enterFittingRoom(id, sex, 0, 0, 0) end)
