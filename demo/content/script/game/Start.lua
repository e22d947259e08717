-- What a start needs before its first scene.

local tools = MyTools:GetInstance()
if tools:getIntegerForKey("isUserDataFileExist") == 0 then
    for _, sound in ipairs {"Music", "Voice", "Dubbing"} do tools:setIntegerForKey("SystemSetting_" .. sound, 1) end
    tools:setIntegerForKey("isUserDataFileExist", 1)
end

CommonUtils:addPictureShearchPath()
CommonUtils:readMusicFile()
TalkingDataManager:onGameStart()

-- Names that only the demo has. The second is there in an app: elsewhere the desktop program starts the servers.
if tellOfMissingServices then tellOfMissingServices() end
if startServers then startServers() end
