return {show = function(...) Home:enterHouseKeeper((select(-1, ...))) end}
