return {show = function() openMthPayActivity() end}
