return require "game.Command.Command" (function() smgr:closeView("BtnServer") end)
