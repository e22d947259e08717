-- Photos of the player, wherever they are.
return {show = function()
    local tools = MyTools:GetInstance()
    local photos = newPhotoShare:create(tools:getIntegerForKey("userSex"))
    photos:setClothState(tools:getSelfInUsedCloth(true), true)
    photos:initWithNode()
    director():getRunningScene():addChild(photos, 100, 1311)
end}
