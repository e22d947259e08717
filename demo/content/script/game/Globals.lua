-- Functions that native code calls by name. Those about accounts and servers stand in Session.lua.

function reload() end  -- after an update: load changed scripts anew
