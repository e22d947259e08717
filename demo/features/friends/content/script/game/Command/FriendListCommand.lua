return require "game.Command.Command" (function(kind, open) requestFriendList(kind, open) end)
