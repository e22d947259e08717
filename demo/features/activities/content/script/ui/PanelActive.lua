local Kit = require "Kit"
local Net = require "game.Net"

-- The board of activities. Native code opens it as a panel, or at one activity: PanelActive:openByID(2).
-- Panels get uPanel, sName, yOffset and ndRoot set before buildControls().
PanelActive = {}

local kPowerMarks = {11000005, 11000006, 11000007}

local activities = {
    {"每天签到，领取奖励。", function() smgr:showView("CheckIn") end},
    {"去小镇挖宝，看看地下埋着什么。", function() ActivityManager:getInstance():openByName("wabaoActive") end},
    {"每天可以领取三次体力。", function() Net.fetch(COMMON_DATA_DAILY_POWER, kPowerMarks) end},
    {"花店里有扭蛋、工坊和各家商店。", function() CShopEnterProxy:getInstancePtr():openPanel() end},
    {"歇一会儿，玩一局连连消。", function() smgr:showScene("MatchThree") end},
}

function PanelActive:buildControls(root)
    root:getChildByTag(1000):setVisible(false)
    root:getChildByTag(1):setVisible(true)
    self.text = Kit.child(root, "Label", 1, 3)
    self.mark, self.icons = Kit.child(root, "Node", 1, 5), {}
    for id in ipairs(activities) do
        self.icons[id] = Kit.child(root, "MenuItem", 1, 4, id)
        self.icons[id]:onClick(function() self:select(id) end)
    end
    Kit.child(root, "MenuItem", 1, 4, 8):onClick(function() self:go() end)
    Kit.child(root, "MenuItem", 1, 4, 9):onClick(function() self.uPanel:close() end)
    self:select(1)
end

-- The layout hangs from the upper edge; the board belongs into the middle.
function PanelActive:adjustScreen(root)
    local board = root:getChildByTag(1)
    board:setPositionY(board:getPositionY() - self.yOffset / 2)
end

function PanelActive:select(id)
    self.chosen = activities[id]
    self.text:setString(self.chosen and self.chosen[1] or "")
    self.mark:setVisible(self.chosen ~= nil)
    if self.chosen then self.mark:setPositionX(self.icons[id]:getPositionX()) end
end

function PanelActive:go()
    if not self.chosen then return end
    self.uPanel:close()
    self.chosen[2]()
end

function PanelActive:openByID(id)
    local panel = CPanelManager:getInstancePtr():getOrCreateFromFile("PanelActive", "activityTable.ccbi")
    if not panel then return end
    director():getRunningScene():addChild(panel, 100, 1310)
    PanelActive:select(id)
end
