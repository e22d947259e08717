return {show = function() director():replaceScene(DownloadScene:scene()) end}
