-- Asked for whenever a room has opened.
return {show = function() game:sendNotification("RoomOpened") end}
