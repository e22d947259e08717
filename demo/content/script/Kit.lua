-- What the demo's own screens are built of.
local Kit = {}

Kit.font = "simhei"

-- The design is 640 wide on every screen; how much of its height is seen differs.
function Kit.bottom() return director():getVisibleOrigin().y end
function Kit.top() return Kit.bottom() + director():getVisibleSize().height end

function Kit.label(text, size, x, y, colour)
    local label = Label:create(text, Kit.font, size)
    label:setPosition(x, y)
    label:setFontFillColor(colour or Color3:create(110, 82, 75))
    return label
end

function Kit.plate(width, height, x, y, colour)
    local plate = ColorLayer:create(colour or Color4(255, 250, 244, 255), Size(width, height))
    plate:setPosition(x - width / 2, y - height / 2)
    return plate
end

function Kit.button(text, x, y, clicked)
    local face = Node:create()
    face:setContentSize(Size(260, 72))
    face:addChild(Kit.plate(260, 72, 130, 36, Color4(240, 143, 160, 255)))
    face:addChild(Kit.label(text, 30, 130, 36, Color3:create(255, 255, 255)))
    local item = MenuItemSprite:create(face)
    item:setPosition(x, y)
    item:onClick(clicked)
    return item
end

function Kit.menu(...)
    local menu = Menu:create()
    menu:setPosition(0, 0)
    for _, item in ipairs {...} do menu:addChild(item) end
    return menu
end

-- The node of a layout that lies under these tags, as what it is: Kit.child(root, "Label", 1, 4).
function Kit.child(root, type, ...)
    for _, tag in ipairs {...} do root = root and root:getChildByTag(tag) end
    return root and tolua.cast(root, type)
end

return Kit
