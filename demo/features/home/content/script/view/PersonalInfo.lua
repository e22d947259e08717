return {show = function() Home:showProfile(0) end}
