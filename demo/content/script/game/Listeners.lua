-- Functions by what they wait for, any number for each. One with an owner ends when owner:isOpen() does.
local Listeners = {}
Listeners.__index = Listeners

function Listeners.new() return setmetatable({lists = {}}, Listeners) end

function Listeners:add(key, listener, owner)
    local list = {}  -- a new one, since the old one may be under way
    for _, entry in ipairs(self.lists[key] or {}) do
        if not entry.owner or entry.owner:isOpen() then list[#list + 1] = entry end
    end
    list[#list + 1] = {listener = listener, owner = owner}
    self.lists[key] = list
end

function Listeners:has(key) return self.lists[key] ~= nil end

-- Answers whether one of them answered true.
function Listeners:call(key, ...)
    local any = false
    for _, entry in ipairs(self.lists[key] or {}) do
        if not entry.owner or entry.owner:isOpen() then any = entry.listener(...) == true or any end
    end
    return any
end

return Listeners
