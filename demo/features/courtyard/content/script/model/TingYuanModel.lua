-- The courtyard being shown and the player's own seeds, each as the server's seed_info_t by its pot.
local Kit = require "Kit"
local kinds = game:getModel("SeedModel")

local kClosed, kEmpty, kGrowing, kFlowering, kMature = 1, 2, 3, 4, 5
local kSproutSeconds, kRootTag, kRoom, kPotItem, kSproutItem = 120, 101, 1, 100657, 100664

local Garden = {}
local tools = MyTools:GetInstance()

function Garden:clean() self.owner, self.name, self.openPots, self.seeds, self.own = 0, "", 0, {}, {} end
Garden:clean()

local function age(seed) return time_get_current_time_with_server_long() - seed.plant_time end
local function isMature(seed) return age(seed) >= kinds:kind(seed.seed_id).seconds end

local function count(seeds, counts)
    local sum = 0
    for _, seed in pairs(seeds) do sum = sum + ((not counts or counts(seed)) and 1 or 0) end
    return sum
end

local function byPot(list)
    local seeds = {}
    for _, seed in ipairs(list.seeds) do seeds[seed.pot] = seed end
    return seeds
end

function Garden:state(pot)
    local seed = self.seeds[pot]
    if not seed then return pot <= self.openPots and kEmpty or kClosed end
    return isMature(seed) and kMature or age(seed) >= kSproutSeconds and kFlowering or kGrowing
end

function Garden:isMature(pot) return self:state(pot) == kMature end
function Garden:countPlanted() return count(self.seeds) end
function Garden:countOwnMature() return count(self.own, isMature) end

function Garden:takeOwn(list)
    self.own = byPot(list)
    if tools:isSelfUserId(self.owner) then self.seeds = self.own end
end

function Garden:take(reply)
    local owner = reply.owner_info
    self.owner, self.name, self.openPots = owner.userid, owner.nick .. "的庭院", owner.plant_pot_num
    self.seeds = byPot(reply.seed_list)
    if tools:isSelfUserId(self.owner) then self.own = self.seeds end
end

function Garden:plant(seeds, pot, kind)
    seeds[pot] = {pot = pot, seed_id = kind, reward_num = kinds:kind(kind).fewest, state = 0,
                       plant_time = time_get_current_time_with_server_long()}
end

-- ---- Called by native code

local shown  -- the pots' states when they were last drawn

local function states()
    local all = {}
    for pot = 1, kinds.potCount do all[pot] = Garden:state(pot) end
    return table.concat(all)
end

function Garden:redraw()
    shown = states()
    tingyuan_HelloWorldScene:refreshFlowerShowLua()
end

-- Three rows of three, each pot with a flower that is stored away until something is planted.
function Garden:initTingYuanRoomData()
    tools.sc_nowUserID = 0  -- a room of the player's own would be furnished from the bag
    tools.sc_nowRoomID, tools.sc_nowRoomName = kRoom, self.name
    tools:cleanNowFurniture()
    for pot = 1, kinds.potCount do
        local x, y = 5 + 3 * ((pot - 1) % 3), 5 + 3 * math.floor((pot - 1) / 3)
        tools:addNowFurnitureLua(10000 + 100 * pot, kPotItem, kRoom, x, y, 1)
        tools:addNowFurnitureLua(20000 + 100 * pot, kSproutItem, 0, x, y, 1)
    end
    tools:userListClean()
    tools:userListAddLua(tools:getSelfUserId(), 0, 0, "", 0, 0, Array:create(), Array:create(), Array:create(), 0, 0)
    shown = states()
    Kit.find("EXTestZoomControllerLayer", kRootTag):initData(kRoom)
end

function Garden:seed_update()
    if states() ~= shown then self:redraw() end
end

-- Away from the courtyard, the red points hear when one of the player's flowers is ripe. A timer ends with its scene.
local timed, watching = false, false

local function watch()
    if not timed or watching then return end
    watching = true
    local ripe = -1
    director():getRunningScene():schedule(function()
        if not timed or tools:isTingYuanWorld() or Garden:countOwnMature() == ripe then return end
        ripe = Garden:countOwnMature()
        GameEventListener:getInstance():dispatcherEvent("REFRESH_TINGYUAN_LAYER")
    end, 1)
end

function Garden:scheduleForSelfSeeds(on)
    timed = on
    watch()
end

game:listen("SceneRuns", function()
    watching = false
    watch()
end)

return Garden
