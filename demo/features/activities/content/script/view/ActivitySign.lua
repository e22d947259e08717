return {show = function() smgr:showView("CheckIn") end}
