-- The chat needs to know friends and the black list from the start.
game:listen("LoggedIn", function() requestFriendList(0, false) end)
