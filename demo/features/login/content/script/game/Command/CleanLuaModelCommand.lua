return require "game.Command.Command" (function()
    Global_call_resetServerPlayerInfo()
    game:cleanModels()
end)
