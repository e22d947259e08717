return {show = function(_, kind) Home:openPad(kind) end}
