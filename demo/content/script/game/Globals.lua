-- Functions that native code calls by name, and what they answer here.

local account = {server = 1, user = 0}

function Global_get_CurServerId() return account.server end
function Global_get_CurServerName() return "演示" end
function Global_get_CurUserId() return account.user end
function Global_call_resetServerPlayerInfo() account.user = 0 end
function Global_call_setLoginServerURL() end

function reload() end  -- after an update: load changed scripts anew
