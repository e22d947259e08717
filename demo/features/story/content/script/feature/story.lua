-- The scripts' share in the story world: the way in, the room, and the story player.
local Kit = require "Kit"
local Net = require "game.Net"

local kStoryScene, kRoot, kLoadingPicture = 4, 101, 9998
local kPositionKeys = {80005001, 80005002, 80005003}  -- room, task, and how far the story may be skipped

local function tools() return MyTools:GetInstance() end

local kFirstRoom = 20301

-- The hub's story button only sets the story up, at its very beginning.
local function isStorySetUp() return tools().fittingRoomWorld == 1 and tools().sc_nowUserID == -1 end

game:listen("HubShown", function(hub)
    local hubWorld, wasSetUp = tools().fittingRoomWorld, false
    hub:schedule(function()
        -- Who chooses a mission sets up the same, but leaves the hub with the next frame.
        local before = wasSetUp
        wasSetUp = isStorySetUp()
        if not (before and wasSetUp) then return end
        tools().fittingRoomWorld, tools().sc_nowUserID = hubWorld, tools():getSelfUserId()
        Net.fetch(COMMON_DATA_WORLD, kPositionKeys)
    end, 0.05)
end)

-- The daily tasks ask the same. The native side has taken over the position by now.
Net.onReply(1007, "sc_get_common_data", function(reply, awaited)
    if reply.extra_data ~= COMMON_DATA_WORLD or not awaited then return end
    local me = tools()
    if me.newRoomWorld < kFirstRoom then me.newRoomWorld, me.newRoomMission = kFirstRoom, 1 end  -- nothing is stored yet
    me.fittingRoomWorld = math.floor(me.newRoomWorld / 10000)
    me.fittingRoomMission = math.floor(me.newRoomWorld % 10000 / 100)
    me.isChangeBack = false
    ZoomControllerLayer:enterMissionRoom(0, false)
end)

game:listen("SceneRuns", function()
    if director():getRunningScene():getTag() ~= kStoryScene then return end
    local root = Kit.find("ZoomControllerLayer", kRoot)
    if root and root:getChildByTag(kLoadingPicture) then root:initData(tools().sc_nowRoomID) end
end)
if watchScenes then watchScenes() end  -- bound in demo/, like crateStoryLayer

function helloworldCreate() return HelloWorld_new:create() end
function LuaCreateStoryLayer(storyType) crateStoryLayer(storyType) end
