return {show = function() Courtyard:listFriends() end}
