-- The managers that native code calls by name. Features add to them from their own scripts.
local Listeners = require "game.Listeners"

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

-- Notifications and models. A notification that nobody listens to goes by in silence.
game = {}
local notifications, models = Listeners.new(), {}

function game:listen(name, listener, owner) notifications:add(name, listener, owner) end
function game:sendNotification(name, ...) notifications:call(name, ...) end

-- A model that no feature brings answers every call, and remembers what a setter was given: setMoney(5) makes
-- getMoney() 5.
local Model = {__index = function(_, name)
    local what = name:match("^set(.+)")
    if what then return function(self, value) rawset(self, what, value) end end
    what = name:match("^get(.+)")
    return function(self) return what and rawget(self, what) end
end}

-- The file "model/NAME.lua" returns the model of that name.
function game:getModel(name)
    models[name] = models[name] or find("model." .. name) or setmetatable({}, Model)
    return models[name]
end

-- At logout. A feature's model that remembers something of the player has a method clean().
function game:cleanModels()
    for name, model in pairs(models) do
        if getmetatable(model) == Model then models[name] = nil elseif model.clean then model:clean() end
    end
end

-- Before a room opens: the demo's views go with their scene.
function game:removeAllController() end

-- Scenes and views: "scene/NAME.lua" and "view/NAME.lua" return a table with show(…), a view perhaps with close().
smgr = {}
function smgr:showScene(name, ...)
    local scene = find("scene." .. name)
    if scene then scene.show(...) else self:sayMissing(name, "scene") end
end
function smgr:showView(name, ...)
    local view = find("view." .. name)
    if view then view.show(...) else self:sayMissing(name, "view") end
end
smgr.showModule = smgr.showView
function smgr:closeView(name)
    local view = package.loaded["view." .. name]
    if type(view) == "table" and view.close then view.close() end
end
function smgr:changeScene(list)
    self:showScene(unpack(list[1]))
end
function smgr:sayMissing(name, folder)
    tipS:create("演示中没有：" .. name, 0)
    error(("the demo has no %s/%s.lua"):format(folder, name), 0)
end

game:listen("ChangeScene", function(name, ...) smgr:showScene(name, ...) end)
-- Native screens tell with these that they came or went; only some have a part in a script.
game:listen("OpenView", function(name, ...) if find("view." .. name) then smgr:showView(name, ...) end end)
game:listen("CloseView", function(name) smgr:closeView(name) end)
game:listen("GoTo", function(place) place() end)

-- The events of GameEventListener.
emgr = {}
local events = Listeners.new()
function emgr:listen(name, listener, owner) events:add(name, listener, owner) end
function emgr:dispatch(name, ...) events:call(name, ...) end

statMgr = {}
function statMgr:print(...) print(...) end
