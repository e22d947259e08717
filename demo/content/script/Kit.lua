-- What the demo's own screens are built of. A whole "view/Gifts.lua":
--
--   return Kit.view("礼物", function(view, ...)
--       view:text("每天可以领一次")
--       local list = view:list(gifts, function(gift)
--           return {icon = gift.item, text = gift.name, note = "x" .. gift.count, button = "领取", onTap = claim}
--       end)
--       view:buttons {{"全部领取", claimAll}, {"算了", function() view:close() end, "plain"}}
--       Net.onReply(1027, "sc_get_reward", function() list:show(gifts) end, view)
--   end)
--
-- Its parts stand one below the other in a frame that fits them, with a button that closes it.
local Kit = {}

Kit.font = "simhei"
Kit.ink, Kit.faint, Kit.white = {123, 71, 71}, {145, 121, 103}, {255, 255, 255}

local kEdges = {button = {200, 96, 127}, gold = {196, 122, 38}, plain = {160, 132, 140}}

local function picture(name) return "ui/kit/" .. name .. ".png" end
local function colour(parts) return Color3:create(unpack(parts)) end

-- The design is 640 wide on every screen; how much of its height is seen differs.
function Kit.bottom() return director():getVisibleOrigin().y end
function Kit.top() return Kit.bottom() + director():getVisibleSize().height end
function Kit.middle() return (Kit.top() + Kit.bottom()) / 2 end

-- ---- Single nodes, placed by their middle

function Kit.label(text, size, x, y, ink)
    local label = Label:create(text, Kit.font, size)
    label:setPosition(x, y)
    label:setFontFillColor(colour(ink or Kit.ink))
    return label
end

-- One of the pictures in ui/kit, stretched.
function Kit.frame(name, width, height, x, y)
    local frame = NineSlice:create(picture(name))
    frame:setPreferredSize(Size(width, height))
    frame:setPosition(x, y)
    return frame
end

function Kit.sprite(file, x, y, side)
    local sprite = Sprite:create(file)
    local size = sprite:getContentSize()
    if side then sprite:setScale(side / math.max(size.width, size.height)) end
    sprite:setPosition(x, y)
    return sprite
end

local function item(face, x, y, clicked)
    local item = MenuItemSprite:create(face)
    item:setPosition(x, y)
    item:onClick(function() clicked() end)
    return item
end

-- Buttons take taps once they are in a Kit.menu. `look` is "button" (the usual one), "gold" or "plain".
function Kit.button(text, x, y, clicked, look, width, height)
    look, width, height = look or "button", width or 220, height or 68
    local face = Node:create()
    face:setContentSize(Size(width, height))
    face:addChild(Kit.frame(look, width, height, width / 2, height / 2))
    local title = Kit.label(text, math.floor(height * 0.42), width / 2, height / 2 + 1, Kit.white)
    local edge = kEdges[look]
    title:enableOutline(Color4(edge[1], edge[2], edge[3], 255), 2)
    face:addChild(title)
    return item(face, x, y, clicked)
end

function Kit.iconButton(file, x, y, clicked) return item(Sprite:create(file), x, y, clicked) end

-- The way back of a whole screen, in its lower left corner.
function Kit.backButton(clicked) return Kit.iconButton(picture("back"), 45, Kit.bottom() + 60, clicked) end

function Kit.menu(...)
    local menu = Menu:create()
    menu:setPosition(0, 0)
    for _, item in ipairs {...} do menu:addChild(item) end
    return menu
end

-- The ground of a whole screen, with its title in the bar at the top.
function Kit.screen(title)
    local ground = Node:create()
    ground:addChild(Kit.sprite(picture("backdrop"), 320, Kit.middle()))
    ground:addChild(Kit.sprite(picture("topBar"), 320, Kit.top() - 36))
    local label = Kit.label(title, 32, 320, Kit.top() - 34, Kit.white)
    label:enableOutline(Color4(200, 96, 127, 255), 2)
    ground:addChild(label)
    return ground
end

-- Covers the screen, and lets no touch through.
function Kit.shade(opacity)
    local shade = ColorLayer:create(Color4(60, 30, 45, opacity or 130))
    shade:setModal(true)
    return shade
end

-- The node of a layout that lies under these tags, as what it is: Kit.child(root, "Label", 1, 4).
function Kit.child(root, type, ...)
    for _, tag in ipairs {...} do root = root and root:getChildByTag(tag) end
    return root and tolua.cast(root, type)
end

-- The layer with this tag in the running scene, or nil: Kit.find("MainScene", 106).
function Kit.find(type, ...) return Kit.child(director():getRunningScene(), type, ...) end

-- ---- Views

local View = {}
View.__index = View

local kWidth, kInner, kGap, kHead, kRow = 580, 520, 16, 64, 96
local lastTag = 70000

function View:isOpen() return Kit.find("Node", self.tag) ~= nil end
function View:close() director():getRunningScene():removeChildByTag(self.tag) end

-- Any node as the next part; `height` is the room that it gets around its position.
function View:add(node, height)
    node:setPosition(0, -self.height - height / 2)
    self.parts:addChild(node)
    self.height = self.height + height + kGap
    return node
end

-- Answers the label, whose text may be changed later.
function View:text(text, lines)
    local label = Kit.label(text, 26, 0, 0)
    label:setDimensions(Size(kInner, 0))
    label:setAlignment(1)
    return self:add(label, lines and lines * 32 or label:getContentSize().height)
end

-- Side by side, each {text, clicked, look}. Answers them.
function View:buttons(buttons)
    local items, step = {}, math.min(250, kInner / #buttons)
    for i, button in ipairs(buttons) do
        items[i] = Kit.button(button[1], (i - (#buttons + 1) / 2) * step, 0, button[2], button[3], math.min(220, step - 12))
    end
    self:add(Kit.menu(unpack(items)), 68)
    return unpack(items)
end

local function fillRow(cell, record, row)
    local left, y = 24, kRow / 2
    cell:addChild(Kit.frame("row", kInner, kRow - 8, kInner / 2, y))
    if row.icon then
        local file = type(row.icon) == "number" and ItemXMLManager:getInstance():getIcon(row.icon) or row.icon
        cell:addChild(Kit.sprite(file, 54, y, 68))
        left = 104
    end
    local function write(label)
        label:setAnchor(0, 0.5)
        cell:addChild(label)
    end
    write(Kit.label(row.text, 26, left, row.note and y + 15 or y))
    if row.note then write(Kit.label(row.note, 20, left, y - 18, Kit.faint)) end
    if not row.button then return end
    local button = Kit.button(row.button, kInner - 80, y, function() row.onTap(record) end, row.onTap and "gold" or "plain", 124, 54)
    button:setEnabled(row.onTap ~= nil)
    cell:addChild(Kit.menu(button))
end

-- describe(record) answers {text, note, icon (an item id or a file), button (its text), onTap(record)}; all but the text
-- may lack. Without a button the whole row takes the tap. Answers a list with show(records).
function View:list(records, describe, rowsInView)
    local height = (rowsInView or math.min(5, math.max(#records, 3))) * kRow
    local rows = TableView:create(Size(kInner, height), Size(kInner, kRow), function() return #records end,
        function(cell, i) fillRow(cell, records[i + 1], describe(records[i + 1])) end,
        function(_, i)
            local row = describe(records[i + 1])
            if row.onTap and not row.button then row.onTap(records[i + 1]) end
        end)
    rows:setPosition(-kInner / 2, -height / 2)
    local nothing = Kit.label("这里还是空的", 24, 0, 0, Kit.faint)
    nothing:setVisible(#records == 0)
    local holder = self:add(Node:create(), height)
    holder:addChild(rows)
    holder:addChild(nothing)
    return {show = function(_, others)
        records = others
        nothing:setVisible(#records == 0)
        rows:reloadData()
    end}
end

local function frame(view, title)
    local height = kHead + view.height + kGap
    local top = Kit.middle() + height / 2
    view.root:addChild(Kit.frame("popup", kWidth, height, 320, Kit.middle()))
    view.root:addChild(Kit.frame("title", 300, 60, 320, top - 6))
    local label = Kit.label(title, 30, 320, top - 5, Kit.white)
    label:enableOutline(Color4(200, 96, 127, 255), 2)
    view.root:addChild(label)
    local close = Kit.iconButton(picture("close"), 320 + kWidth / 2 - 20, top - 16, function() view:close() end)
    view.root:addChild(Kit.menu(close))
    view.parts:setPosition(320, top - kHead)
end

-- What a file in view/ returns. build(view, …) gets the arguments of smgr:showView. Without a title there is no frame
-- and no shade: `build` then puts its nodes into view.root, as a display over a room does.
function Kit.view(title, build)
    local shown
    local function close()
        if shown then shown:close() end
    end
    local function show(...)
        close()
        lastTag = lastTag + 1
        local view = setmetatable({tag = lastTag, height = 0, parts = Node:create()}, View)
        view.root = title and Kit.shade() or Node:create()
        view.root:addChild(view.parts, 1)
        director():getRunningScene():addChild(view.root, title and 100 or 10, view.tag)
        shown = view
        build(view, ...)
        if title then frame(view, title) end
        return view
    end
    return {show = show, close = close}
end

return Kit
