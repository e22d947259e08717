-- From an account to the hub and back after a lost line, as the game's own scripts do it: they send the session's
-- requests themselves and choose the server. The native side keeps the state in MyTools.
local Net = require "game.Net"
local Session = {server = 1, user = 0}

local tools = MyTools:GetInstance()
local kLoginServer, kOnlineServer, kInGame = 1, 2, 3

function Session.connected()
    local account, session = tools:getCCStringForKey("tarn_account"):getCString(), tools.sc_session
    if tools.sc_nowServer == kLoginServer then
        Net.send(1, "cs_session_login", {source_number = account, session = session, source = 1, device_code = 1})
    elseif tools.sc_nowServer == kOnlineServer then
        Net.send(1000, "cs_enter_srv",
            {userid = Session.user, session = session, source_number = account, server_id = Session.server, source = 1})
    elseif tools.sc_nowServer == kInGame then
        Net.send(1041, "cs_relogin", {userid = Session.user, session = session})
    end
end

-- One server of the list, with the player's role there; user 0: none yet.
function Session.offer(server, _, user, _, _, last)
    if user ~= 0 or Session.user == 0 then Session.server, Session.user = server, user end
    if last == 0 then return end
    local isNew = Session.user == 0
    if not isNew then smgr:closeView("CreateRole") end  -- the word that there is a role may have been lost
    GameEventListener:getInstance():dispatcherEvent(isNew and "LOGINSCENE_SHOWCREATELAYER" or "LOGINSCENE_SHOWMAINLAYER")
end

return Session
