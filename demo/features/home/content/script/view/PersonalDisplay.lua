return {show = function(_, id) Home:showProfile(id) end}
