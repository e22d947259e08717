-- Match-three, with a title and a way back around its board.
local Kit = require "Kit"
local MatchThree = {}

function MatchThree.show(backTo)
    local scene = matchThreeScene()
    scene:addChild(Kit.screen("连连消"), 0)
    scene:addChild(Kit.label("划过最多五个图案，松手消除", 26, 320, Kit.top() - 130))
    scene:addChild(Kit.label("四个相同的连在一起会自动消除", 26, 320, Kit.top() - 170))
    scene:addChild(Kit.menu(Kit.button("返回", 320, Kit.bottom() + 60, function() smgr:showScene(backTo or "Main") end)), 2)
    director():replaceScene(scene)
end

return MatchThree
