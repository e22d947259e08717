-- A tap on another player's avatar.
return {show = function(_, userId) Home:showProfile(userId) end}
