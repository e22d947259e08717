-- Nothing to choose: the update check begins.
return {show = function() GameEventListener:getInstance():dispatcherEvent("UPDATE_CHECK") end}
