-- What a start needs before its first scene.

local tools = MyTools:GetInstance()
if tools:getIntegerForKey("isUserDataFileExist") == 0 then
    for _, sound in ipairs {"Music", "Voice", "Dubbing"} do tools:setIntegerForKey("SystemSetting_" .. sound, 1) end
    tools:setIntegerForKey("isUserDataFileExist", 1)
end

CommonUtils:addPictureShearchPath()
CommonUtils:readMusicFile()
TalkingDataManager:onGameStart()

if tellOfMissingServices then tellOfMissingServices() end  -- bound in demo/, like all that a game's own scripts do without
if startServers then startServers() end  -- in an app
