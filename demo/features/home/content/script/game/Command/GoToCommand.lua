return require "game.Command.Command"(function()
    local player = MyTools:GetInstance()
    NativeSceneManager:enterHouse(player.sc_nowUserID, 0, player.sc_nowRoomID, "", 18, 0, 0)
end)
