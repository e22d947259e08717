-- Functions that native code calls by name. Those of one feature stand in its own scripts.

function reload() end  -- after an update: load changed scripts anew
