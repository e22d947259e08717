-- What scripts reach besides the screen, a row each:  ./play --set start=Toolbox
local Kit = require "Kit"
local Message = require "game.Message"
local Toolbox = {}

-- Each takes say(text), which shows the row's answer.

local function readTable(say)
    local xml, rows = CXmlForLua:getInstancePtr(), 0
    if xml:beginRead("table/levelExp.xml") and xml:firstChildElement() then
        repeat rows = rows + 1 until not xml:nextSiblingElement()
    end
    xml:endRead()
    say("等级表有" .. rows .. "行")
end

local function codeMessage(say)
    local bytes = Message.encode("cs_get_nick_unused", {count = 300})
    say("300 = " .. bytes:gsub(".", function(byte) return ("%02X "):format(byte:byte()) end) .. "= "
        .. Message.decode("cs_get_nick_unused", bytes).count)
end

local function askServer(say)
    say("正在连接")
    CCHttpClient:createHTTPRequestLua(function(answer)
        local fine = answer.name == "completed" and answer.request:getResponseStatusCode() == 200
        say(fine and "内容版本" .. answer.request:getResponseString():match("%S*") or "没有回答")
    end, setting("update.address") .. "version.txt")
end

local download
local function startOrStop(say)
    if download then
        download:clickStop()
        download = nil
        return say("已停止")
    end
    local mine = ResumeDownloadThread:create()
    download = mine
    say("0%")
    Toolbox.scene:addChild(mine)
    mine:createDownloadThread(setting("update.address") .. "news.zpk", writablePath(), function(report)
        if download ~= mine then return end
        if report.result ~= 0 then download = nil end
        say(report.result == 0 and ("%d%%"):format(report.percent) or report.result == 1 and "下载完成" or "下载失败")
    end)
end

local function playFigure(say)
    local figure = Toolbox.figure
    if not figure then return say("没有骨骼") end
    say("等待动作事件")
    local entry = spineToLua:setAnimation(figure.sn, 0, "beimo-jingya", false)
    spineToLua:setEventListener(figure.sn, function(event) say("动作事件：" .. event[2]) end, entry)
    spineToLua:addAnimation(figure.sn, 0, "daiji1", true, 0)
end

local function openNative()
    director():replaceScene(LoginScene:scene())
end

local rows = {
    {"读表格", readTable}, {"编解码", codeMessage}, {"问服务器", askServer},
    {"下载", startOrStop}, {"播动作", playFigure}, {"原生登录", openNative},
    {"连连消", function() require("scene.MatchThree").show("Toolbox") end},
}

function Toolbox.show()
    local scene = Scene:create()
    Toolbox.scene, download = scene, nil
    scene:addChild(Kit.screen("脚本工具箱"))

    Toolbox.figure = LuaSpine:createWithJson("character/fernkinnv.json", "character/fernkinnv.atlas")
    if Toolbox.figure then
        Toolbox.figure:setScale(0.2)
        Toolbox.figure:setPosition(320, Kit.bottom() + 14)
        Toolbox.figure:setAnimation(0, "daiji1", true)
        scene:addChild(Toolbox.figure)
    end

    local buttons = {}
    for i, row in ipairs(rows) do
        local y = Kit.top() - 44 - i * 84
        local answer = Kit.label("", 26, 440, y)
        scene:addChild(Kit.frame("row", 600, 78, 320, y))
        scene:addChild(answer, 1, i)
        local function say(text)
            -- Answers may come when the screen is gone, whoever has left it.
            if director():getRunningScene() == scene then answer:setString(text) end
        end
        buttons[i] = Kit.button(row[1], 140, y, function() row[2](say) end, "button", 210, 60)
    end
    scene:addChild(Kit.menu(unpack(buttons)), 1, 100)
    director():replaceScene(scene)
end

return Toolbox
