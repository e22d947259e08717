-- Leads a new player through a short tour. The server keeps the checkpoint, so that a restart goes on from there.
local Net = require "game.Net"

local kGuideData, kCheckPointKey, kFinished, kHomeGuide = 9, 80000001, 12, 12
local kWelcome, kBackpack, kHousekeeper, kFirstRoom, kHomeName = 0, 1, 2, 3, 4
local kInGame = 3
local steps, at = {}, nil

local function isOnline() return MyTools:GetInstance().sc_nowServer == kInGame end

-- A step waits only as long as it is the current one, and the player has not logged out.
local function when(comesTrue, job)
    local step = at
    local function look()
        if at ~= step or not isOnline() then return end
        if comesTrue() then job() else nextFrame(look) end
    end
    nextFrame(look)
end
local function shown(what) return function() return Guide:isShown(what) end end
local function gone(what) return function() return not Guide:isShown(what) end end

local function reach(checkPoint)
    at = checkPoint
    Guide:setCheckPoint(checkPoint)
    if steps[at] then steps[at]() end
end

steps[kWelcome] = function() Guide:explain(1, function() when(isOnline, function() reach(kBackpack) end) end) end

steps[kBackpack] = function()
    Guide:showBackPackGuide()
    when(shown "backPackLayer", function()
        Guide:pointAt(43, "back")
        when(gone "backPackLayer", function()
            Guide:destoryLayer()
            reach(kHousekeeper)
        end)
    end)
end

steps[kHousekeeper] = function()
    Guide:showHouseKeeperNickPanel()
    when(gone "popupHouseKeeperName", function() reach(kFirstRoom) end)
end

steps[kFirstRoom] = function() Guide:chooseFirstRoom() end
Net.onReply(1047, "sc_select_default_room", function() reach(kHomeName) end)

-- The room is on its way, or after a restart has to be entered.
game:listen("RoomOpened", function()
    if at == kHomeName then when(shown "uiLayer", function() Guide:nameHome() end) end
end)
Net.onReply(1049, "sc_home_set_info", function()
    if at == kHomeName then reach(kFinished) end
end)

-- The home's own guide waits for the server's word that the tour is over. Only who has just ended it gets here.
steps[kFinished] = function()
    when(function() return Guide:getLocalCheckPoint() >= kFinished and Guide:isShown("guided decorate") end, function()
        Guide:showNoviceGuideRoom()
        when(shown "homeUI_saveBTN", function()
            Guide:setModelCheckPoint(kHomeGuide)
            Guide:explain(2, function() end)
        end)
    end)
end

-- The question about a lost line takes the guide away.
game:listen("NetConnected", function()
    local isLed = at and at < kFinished and steps[at] and isOnline() and Guide:isShown("MainScene")
    if isLed and not (Guide:isShown("ModelGuideLayer") or Guide:isShown("NoviceGuideLayer")) then steps[at]() end
end)

game:listen("LoggedIn", function()
    at = nil
    Guide:getCheckPoint()
end)
-- Other replies are of the same kind. Without the server's word the checkpoint reads as 0, and the tour would begin anew.
Net.onReply(1007, "sc_get_common_data", function(reply)
    local isKnown = commonDataManager:getInstance():hasCommonData(kCheckPointKey)
    if at or reply.extra_data ~= kGuideData or not isKnown then return end
    at = Guide:getLocalCheckPoint()
    if at >= kFinished then return end
    when(function() return Guide:isShown("MainScene") and not Guide:isShown("LoadingLayer") end, function()
        if at == kHomeName then Guide:enterHome() elseif steps[at] then steps[at]() end
    end)
end)
