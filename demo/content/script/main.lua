-- The demo's scripts: the least that the native side calls for, and screens to try it with. A game brings its own.

require "game.Managers"
require "game.Net"
require "game.Globals"
require "game.Start"
require "game.Features"  -- written when the content is joined: loads every script/feature/NAME.lua
