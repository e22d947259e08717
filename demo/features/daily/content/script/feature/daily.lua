local Net = require "game.Net"

-- Partner, intimacy and its prizes. With a partner the native side goes on to ask for the couple tasks.
local function fetchCouple() Net.fetch(COMMON_DATA_CP, {70000025, 70000027, 70000033}) end
game:listen("HubShown", fetchCouple)
Net.onReply(1213, "sc_cp_value_require_prize", fetchCouple)
