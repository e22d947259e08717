-- The managers that native code calls by name.

function __G__TRACKBACK__(message)
    print(debug.traceback(message, 2))
    return message
end

-- Every name stands for itself: Notification.ChangeScene is "ChangeScene".
Notification = setmetatable({}, {__index = function(_, name) return name end})

-- A file of this folder, or nil when it has none: "view.BtnServer".
local function find(name)
    local found, result = pcall(require, name)
    if found then return result end
    if not tostring(result):find("module '" .. name .. "' not found", 1, true) then error(result, 0) end
end

-- What a notification does, by its name. Others go by in silence.
local commands = {
    ChangeScene = function(name, ...) smgr:showScene(name, ...) end,
    -- Native screens tell with these that they came or went; only some have a part in a script.
    OpenView = function(name, ...) if find("view." .. name) then smgr:showView(name, ...) end end,
    CloseView = function(name) smgr:closeView(name) end,
    GoTo = function(place) place() end,
    NetConnected = function() require("game.Session").connected() end,
    NetDisconnected = function(reason) print("offline: " .. reason) end,
}

-- A model answers every call, and remembers what a setter was given: setMoney(5) makes getMoney() 5.
local Model = {__index = function(_, name)
    local what = name:match("^set(.+)")
    if what then return function(self, value) rawset(self, what, value) end end
    what = name:match("^get(.+)")
    return function(self) return what and rawget(self, what) end
end}
local models = {}

game = {}
function game:sendNotification(name, ...)
    local command = commands[name]
    if command then command(...) end
end
function game:getModel(name)
    models[name] = models[name] or setmetatable({}, Model)
    return models[name]
end

-- Before a room opens: the demo's views hold nothing that would have to go.
function game:removeAllController() end

smgr = {}
function smgr:showScene(name, ...)
    local scene = find("scene." .. name)
    if scene then scene.show(...) else self:sayMissing(name) end
end
function smgr:showView(name, ...)
    local view = find("view." .. name)
    if view then view.show(...) else self:sayMissing(name) end
end
smgr.showModule = smgr.showView
function smgr:closeView(name)
    local view = package.loaded["view." .. name]
    if view and view.close then view.close() end
end
function smgr:changeScene(list)
    self:showScene(unpack(list[1]))
end
function smgr:sayMissing(name)
    print("The demo has no " .. name)
    if tipS then tipS:create("演示中没有：" .. name, 0) end
end

-- What native code says of a screen that nobody has built yet: the player hears of those that a button leads to.
local unbuilt = {
    ["FittingRoomScene::scene"] = "试衣间",
    ["EXTestZoomControllerLayer::enterRoom"] = "家",
    ["EXTestZoomControllerLayer::enterTingYuan"] = "庭院",
    ["SelectMissionLayer::resetRecordData"] = "故事",
    ["PublicSceneEntry::checkToCreate"] = "小镇",
    ["popupVisitHomeLayer::addPopupVisitHomeLayer"] = "串门",
    ["DailyMissionLayer::create"] = "每日任务",
    ["backPackLayer::createBackPackLayer"] = "背包",
    ["FstPayActivity::create"] = "首充礼包",
    ["CHandBookBackProxy::openPanel"] = "图鉴",
    ["NPCManager::create_NPC_List_Layer"] = "邻居",
    ["EquipSkillLayer::create"] = "技能",
    ["RankingList::create"] = "排行榜",
    ["CShopEnterProxy::openPanel"] = "商店",
    ["CBuyProxy::openPanel"] = "购买",
    ["searchEmenyDat::showSearchEmenyLayer"] = "竞技场",
    ["playerinfoNew::create"] = "个人名片",
}
function onNotBuilt(what)
    local name = unbuilt[what:match("([%w_]+::[%w_]+)%(")]
    if name then tipS:create(name .. "还没有开放", 0) end
end

emgr = {listeners = {}}
function emgr:dispatch(name, ...)
    local listener = self.listeners[name]
    if listener then listener(...) end
end

statMgr = {}
function statMgr:print(...) print(...) end

-- The account. The demo server takes everybody whom the channel lets in.
pmgr = {}
function pmgr:login()
    NativeChannelManager:setHandler(function(report)
        if report.action ~= "Login" then return end
        local account = Array:create()
        for _, text in ipairs {report.userId, report.userName, report.session} do
            account:addObject(String:create(text))
        end
        GameEventListener:getInstance():dispatcherEvent("LOGINSCENE_SHOWMAINLAYER")
        GameEventListener:getInstance():dispatcherEvent("LoginFromLua", account)
    end)
    NativeChannelManager:login()
end

-- A screen that is there already doesn't ask for the account by itself.
_G["goto"] = {login = function()
    local loginScene = 2
    if director():getRunningScene():getTag() == loginScene then pmgr:login() else LoginScene:scene() end
end}
