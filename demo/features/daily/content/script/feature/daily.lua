-- Keeps the daily tasks' values fresh.
local Net = require "game.Net"

local ownKeys  -- as the hub asked for them

Net.onReply(1007, "sc_get_common_data", function(reply)
    if reply.extra_data ~= COMMON_DATA_DAILY_MISSION then return end
    ownKeys = {}
    for i, value in ipairs(reply.common_datas) do ownKeys[i] = value.data_key end
end)

local function fetch()
    if ownKeys then Net.fetch(COMMON_DATA_DAILY_MISSION, ownKeys) end
    DailyMissionManager:getInstance():refreshRedPoint()
end

-- Claims, and what counts without leaving the hub; the hub asks by itself when it is shown again.
Net.onReply(1027, "sc_get_reward", fetch)
Net.onReply(1005, "sc_buy_product", fetch)
Net.onReply(1013, "sc_checkpoint_cleanout", fetch)

-- Partner, intimacy and its prizes. With a partner the native side goes on to ask for the couple tasks.
local function fetchCouple() Net.fetch(COMMON_DATA_CP, {70000025, 70000027, 70000033}) end
game:listen("HubShown", fetchCouple)
Net.onReply(1213, "sc_cp_value_require_prize", fetchCouple)
