-- The pots and seeds of "table/courtyard.xml", and the player's counters for them.
local Net = require "game.Net"

local SeedModel = {pots = {}, kinds = {}}
local counters = {}

local xml = CXmlForLua:getInstancePtr()
local function number(name) return tonumber(xml:attribute(name)) or 0 end
local function eachRow(read)
    if not xml:firstChildElement() then return end
    repeat read() until not xml:nextSiblingElement()
    xml:moveToParent()
end

if xml:beginRead("table/courtyard.xml") then
    SeedModel.potCount, counters = number("max_pot"), {number("wish_key"), number("harvest_key")}
    xml:firstChildElement()
    eachRow(function() SeedModel.pots[number("ID")] = {level = number("level_limit"), cost = xml:attribute("pot_cost")} end)
    xml:nextSiblingElement()
    eachRow(function()
        SeedModel.kinds[number("ID")] =
            {flower = number("flower_id"), seconds = 60 * number("growth_time"), fewest = number("default_num"), most = number("max_num")}
        table.insert(counters, number("free_key"))
        table.insert(counters, number("forver_key"))
    end)
end
xml:endRead()

function SeedModel:kind(id) return self.kinds[id] or {flower = 0, seconds = 0, fewest = 0, most = 0} end
function SeedModel:getCommonDataFromServer() Net.fetch(COMMON_DATA_TINGYUAN, counters) end

return SeedModel
