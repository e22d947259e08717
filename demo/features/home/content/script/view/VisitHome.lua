return {show = function() NativeSceneManager:showVisit() end}
