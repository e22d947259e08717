-- The demo has one server: nothing to choose.
return {show = function() end}
