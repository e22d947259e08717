-- The demo's scripts: the least that the native side calls for, and screens to try it with. A game brings its own.

require "game.Managers"
require "game.Globals"
require "game.Session"
require "game.Start"
