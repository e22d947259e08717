-- From an account to the hub and back after a lost line, as the game's own scripts do it: they send the session's
-- requests themselves and choose the server. The native side keeps the state in MyTools.
local Session = {server = 1, user = 0}

local tools = MyTools:GetInstance()

local function varint(number)
    local bytes = ""
    while number > 127 do
        bytes = bytes .. string.char(128 + number % 128)
        number = math.floor(number / 128)
    end
    return bytes .. string.char(number)
end

-- A message from its fields by number.
local function message(fields)
    local bytes = ""
    for number = 1, 8 do
        local value = fields[number]
        if type(value) == "number" then
            bytes = bytes .. varint(number * 8) .. varint(value)
        elseif value then
            bytes = bytes .. varint(number * 8 + 2) .. varint(#value) .. value
        end
    end
    return bytes
end

local function send(command, fields)
    local request = LuaBaseRequestMsg:create()
    local body = message(fields)
    request:setMessageHead(20, 0, command, 1, 1)
    request:setRequestMessage(body, #body)
    request:send()
end

-- The native handler of the same reply comes first.
local function nextFrame(what)
    director():getRunningScene():runAction(act:sequence {act:delay(0.01), act:call(what)})
end

function Session.connected()
    local account, session = tools:getCCStringForKey("tarn_account"):getCString(), tools.sc_session
    if tools.sc_nowServer == 1 then
        send(1, {account, session, 1, 1})
    elseif tools.sc_nowServer == 2 then
        send(1000, {Session.user, session, account, Session.server, 1})
    elseif tools.sc_nowServer == 3 then
        send(1041, {Session.user, session})
    end
end

-- One server of the list, with the player's role there; user 0: none yet.
function Session.offer(server, _, user, _, _, last)
    if user ~= 0 or Session.user == 0 then Session.server, Session.user = server, user end
    if last == 0 then return end
    local shown = Session.user == 0 and "LOGINSCENE_SHOWCREATELAYER" or "LOGINSCENE_SHOWMAINLAYER"
    GameEventListener:getInstance():dispatcherEvent(shown)
end

function Session.createRole(sex, nick) send(2, {sex, nick, nil, Session.server}) end

-- Names that nobody has, handed to `show` as a list.
function Session.suggestNames(show)
    Session.showNames = show
    send(5, {10})
end

-- By command; scenes and views add their own.
local replies = {
    [2] = function()
        smgr:closeView("CreateRole")
        Session.connected()  -- the list once more, now with the role
    end,
    [3] = function()
        local client = GameNetDelegate:sharedDelegate()
        client:disconnect()
        client:connectWithHost(tools.sc_nowServerIP, tools.sc_nowServerPort)
    end,
    [5] = function(body)
        local names, at = {}, 1
        while at < #body do  -- each: the field, the length, the name
            local length = body:byte(at + 1)
            names[#names + 1] = body:sub(at + 2, at + 1 + length)
            at = at + 2 + length
        end
        if Session.showNames then Session.showNames(names) end
    end,
    [1000] = function()
        smgr:showScene("Main")
        tools:getCommonServerInfo()
    end,
}

Session.replies = replies

-- Every packet comes here first. Answers whether its error may be shown, and whether its native handler may run.
function onMessageReceivedLua(command, result, body)
    if result == 0 and replies[command] then nextFrame(function() replies[command](body) end) end
    return "true,true"
end

function Global_get_CurServerId() return Session.server end
function Global_get_CurServerName() return "演示" end
function Global_get_CurUserId() return Session.user end
function Global_call_resetServerPlayerInfo() Session.user = 0 end
function Global_call_setLoginServerURL()
    tools.sc_nowServerIP = setting("login.host")
    tools.sc_nowServerPort = tonumber(setting("login.port")) or 0
end

return Session
