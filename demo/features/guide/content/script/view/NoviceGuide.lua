-- Asked for whenever a room has opened; nobody is guided there.
return {show = function() end}
