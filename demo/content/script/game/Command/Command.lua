-- The shape that native code expects of a command:  require("game.Command.ShareCommand").new():register()
return function(run)
    return {new = function(...)
        local arguments = {...}
        local function call() return run(unpack(arguments)) end
        return {execute = call, register = call}
    end}
end
