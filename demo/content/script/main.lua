-- The demo's scripts: the least that the native side calls for, and screens to try it with. A game brings its own.

-- After an update: loads all scripts anew.
local libraries = {}
for name in pairs(package.loaded) do libraries[name] = true end
function reload()
    for name in pairs(package.loaded) do
        if not libraries[name] then package.loaded[name] = nil end
    end
    dofile "script/main.lua"
end

require "game.Managers"
require "game.Net"
require "game.Start"
require "game.Features"  -- written when the content is joined: loads every script/feature/NAME.lua
