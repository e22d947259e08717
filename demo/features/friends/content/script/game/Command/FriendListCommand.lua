return require "game.Command.Command" (function() smgr:showView("FriendList") end)
