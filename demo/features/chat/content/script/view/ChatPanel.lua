return {show = function()
    CChatProxy:getInstancePtr():openOrClosePanel(director():getRunningScene(), CChatProxy.ChatChannel_World)
end}
