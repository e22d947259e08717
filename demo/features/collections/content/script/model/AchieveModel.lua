-- The demo keeps nothing of its own about achievements.
return {netCallBackAchieveChange = function() end}
