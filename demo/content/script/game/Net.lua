-- The scripts' way to the server. Any number of listeners may wait for one command; `owner` is a view of Kit's, with
-- which the listener ends.
--
--   Net.send(1027, "cs_get_reward", {event_id = 3, type = 1})
--   Net.onReply(1027, "sc_get_reward", function(reply) … end)
local Listeners = require "game.Listeners"
local Message = require "game.Message"
local Net = {}

local early, replies, refusals = Listeners.new(), Listeners.new(), Listeners.new()

function Net.send(command, name, values)
    local request = LuaBaseRequestMsg:create()
    local body = Message.encode(name, values or {})
    request:setMessageHead(20, 0, command, 1, 1)
    request:setRequestMessage(body, #body)
    request:send()
end

-- What pays or gives isn't asked for again before the answer.
function Net.sendOnce(command, name, values)
    local body = Message.encode(name, values or {})
    if not GameNetDelegate:sharedDelegate():mustWait(command, body) then Net.send(command, name, values) end
end

-- Asks for common data; the answer is a reply 1007 with this kind as its extra_data.
function Net.fetch(kind, keys) Net.send(1007, "cs_get_common_data", {extra_data = kind, data_keys = keys}) end

local function decoding(name, listener)
    return function(body, awaited) return listener(Message.decode(name, body), awaited) end
end

-- Replies and pushes, in the frame after their native handler: a scene that it asked for is running by then. The second
-- argument tells whether the player still is where they asked: only then may a listener open something.
function Net.onReply(command, name, listener, owner) replies:add(command, decoding(name, listener), owner) end

-- Ahead of the native handler, which doesn't run when the listener answers true.
function Net.beforeReply(command, name, listener, owner) early:add(command, decoding(name, listener), owner) end

-- The listener gets the result code and the same, and answers true when the native side is not to show it.
function Net.onRefusal(command, listener, owner) refusals:add(command, listener, owner) end

-- Every packet comes here first. Answers whether its error may be shown, and whether its native handler may run.
function onMessageReceivedLua(command, result, body, sequence, awaited)
    if result ~= 0 then return tostring(not refusals:call(command, result, awaited)) .. ",true" end
    if replies:has(command) then nextFrame(function() replies:call(command, body, awaited) end) end
    return "true," .. tostring(not early:call(command, body))
end

return Net
