return {show = function(_, pot, owner) Courtyard:showFlower(pot, owner == 1) end}
