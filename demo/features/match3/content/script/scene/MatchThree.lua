-- Match-three, with a title and a way back around its board.
local Kit = require "Kit"
local MatchThree = {}

function MatchThree.show(backTo)
    local scene = matchThreeScene()
    scene:addChild(ColorLayer:create(Color4(255, 243, 238, 255)), 0)
    scene:addChild(Kit.label("连连消", 44, 320, Kit.top() - 60))
    scene:addChild(Kit.label("划过最多五个图案，松手消除", 26, 320, Kit.top() - 140))
    scene:addChild(Kit.label("四个相同的连在一起会自动消除", 26, 320, Kit.top() - 180))
    scene:addChild(Kit.menu(Kit.button("返回", 320, Kit.bottom() + 60, function() smgr:showScene(backTo or "Main") end)), 2)
    director():replaceScene(scene)
end

return MatchThree
