return {show = function() Home:openBoard() end}
