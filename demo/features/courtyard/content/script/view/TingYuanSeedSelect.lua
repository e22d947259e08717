return {show = function(_, pot, seed) Courtyard:chooseSeed(pot, seed) end}
