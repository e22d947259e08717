-- Walks the text of script_interface.txt, and returns what isn't there as it is described, a line a class.
local typeNames = debug.getregistry()

local function errorOf(...)
    local succeeded, message = pcall(...)
    return succeeded and "" or tostring(message)
end

-- With more arguments than any function takes, none runs, and the error tells whether the first was the right one.
local function takesFirst(fn, first)
    if type(fn) ~= "function" then return false end
    local message = errorOf(fn, first, unpack({}, 1, 20))
    return message:find("error in function") and not message:find("argument #1 ")
end

local function hasAccessor(class, kind, name)
    local all = rawget(class, kind)
    return all and rawget(all, name)
end

local samples = {
    number = function() return 1 end,
    string = function() return "text" end,
    boolean = function() return true end,
    ["function"] = function() return function() end end,
    numbers = function() return {1, 2} end,
    points = function() return {Point(0, 0), Point(9, 0), Point(9, 9)} end,
    Point = function() return Point(1, 1) end,
    Color3 = function() return Color3:create(1, 1, 1) end,
    Color4 = function() return Color4(1, 1, 1, 1) end,
    Label = function() return Label:create("text", "", 20) end,
    SpriteBatch = function() return SpriteBatch:create("ui/commonUI/btn_accept.png") end,
    SkeletonAnimation = function() return heroShowLayer:create(1).sn end,
    TableView = function() return TableView:create(Size(9, 9), Size(9, 9), function() return 0 end, print, print) end,
    ["CAchieveProxy.AchieveInfo"] = someAchievement,
}

local function takesForm(class, form)
    local name, kinds = form:match("(.*)%((.*)%)")
    local fn, arguments = rawget(class, name), {}
    for kind in kinds:gmatch("[^,]+") do
        local sample = samples[kind] or function() return _G[kind]:create() end
        arguments[#arguments + 1] = assert(sample(), "no sample of " .. kind)
    end
    if class == _G then return pcall(fn, unpack(arguments)) end
    if takesFirst(fn, class) then return pcall(fn, class, unpack(arguments)) end
    return errorOf(fn, emptyValue(class), unpack(arguments)):find("invalid 'self'")
end

local function isStatic(class, name) return takesFirst(rawget(class, name), class) end
local function isMethod(class, name) return takesFirst(rawget(class, name), emptyValue(class)) end

local checks = {
    functions = function(scope, name) return type(rawget(scope, name)) == "function" end,
    static = isStatic,
    methods = isMethod,
    lifetime = function(class, name) return (name == "delete" and isMethod or isStatic)(class, name) end,
    variables = function(class, name) return hasAccessor(class, ".get", name) and hasAccessor(class, ".set", name) end,
    ["read-only"] = function(class, name)
        return hasAccessor(class, ".get", name) and not hasAccessor(class, ".set", name)
    end,
    constants = function(scope, entry)
        local name, value = entry:match("(.*)=(.*)")
        return rawget(scope, name) == tonumber(value)
    end,
    forms = takesForm,
}

local faults, heading, scope, kind = {}, nil, nil, nil

local function fault(what)
    local last = faults[#faults]
    if last and last:sub(1, #heading + 1) == heading .. ":" then
        faults[#faults] = last .. " " .. what
    else
        faults[#faults + 1] = heading .. ": " .. what
    end
end

local function checkClass(base)
    local typeName, baseName = typeNames[scope], typeNames[getmetatable(scope)]
    if typeName ~= heading:gsub("%.", "::") then fault("(its type is " .. tostring(typeName) .. ")") end
    baseName = baseName == "tolua_commonclass" and "" or tostring(baseName):gsub("^lua::Sealed<(.*)>$", "sealed %1")
    if baseName ~= base then fault("(its base is '" .. baseName .. "', not '" .. base .. "')") end
end

local function beginScope(line)
    heading, scope = line:match("^%a+ (%S+)") or line, _G
    if line == "globals" then return end
    for part in heading:gmatch("[^.]+") do scope = scope and rawget(scope, part) end
    if not scope then return fault("(all of it)") end
    if line:find("^class") then checkClass(line:match(" : (.*)") or "") end
end

for line in interface:gmatch("[^\n]+") do
    if line:find("^%a") then
        beginScope(line)
    elseif scope and line:find("^ ") then
        local newKind, names = line:match("^    (%S*)(.*)")
        kind = newKind ~= "" and newKind or kind
        for name in names:gmatch("%S+") do
            if not checks[kind](scope, name) then fault(name) end
        end
    end
end
return table.concat(faults, "\n")
