return {show = function() Home:openTasks() end}
