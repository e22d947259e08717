local Kit = require "Kit"

-- The board of activities. Native code opens it as a panel, or at one activity: PanelActive:openByID(2).
-- Panels get uPanel, sName, yOffset and ndRoot set before buildControls().
PanelActive = {}

local texts = {
    "每天签到，领取奖励。",
    "去小镇挖宝，看看地下埋着什么。",
    "中午和晚上都可以领取体力。",
}

function PanelActive:buildControls(root)
    self.text = Kit.child(root, "Label", 1, 3)
    for id in ipairs(texts) do
        Kit.child(root, "MenuItem", 1, 4, id):onClick(function() self:select(id) end)
    end
    Kit.child(root, "MenuItem", 1, 4, 9):onClick(function() self.uPanel:close() end)
    self:select(1)
end

-- The layout hangs from the upper edge; the board belongs into the middle.
function PanelActive:adjustScreen(root)
    local board = root:getChildByTag(1)
    board:setPositionY(board:getPositionY() - self.yOffset / 2)
end

function PanelActive:select(id)
    self.text:setString(texts[id] or "")
end

function PanelActive:openByID(id)
    local panel = CPanelManager:getInstancePtr():getOrCreateFromFile("PanelActive", "activityTable.ccbi")
    if not panel then return end
    director():getRunningScene():addChild(panel, 100, 1310)
    PanelActive:select(id)
end
