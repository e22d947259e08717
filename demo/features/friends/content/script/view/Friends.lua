return {show = function() requestFriendList(0, true) end}
