#include "Classes/core/player/ItemDataManager.h"
#include "engine/script/Binder.h"

static constexpr auto nothing = [](ItemDataManager&, const strMyToolItem&) {};

BIND(core) {
    module.type<ItemDataManager>("ItemDataManager", base<Object>)
        .function<&ItemDataManager::getInstance>("getInstance")
        .method<[](ItemDataManager&) { ItemDataManager::destoryInstance(); }>("destoryInstance")
        .method<&ItemDataManager::addItem>("addItem")
        .method<&ItemDataManager::reduceItem>("reduceItem")
        .method<&ItemDataManager::addFurniture>("addFurniture")
        .method<&ItemDataManager::addCloth>("addCloth")
        .method<&ItemDataManager::addCommonItem>("addCommonItem")
        .method<&ItemDataManager::reduceFurniture>("reduceFurniture")
        .method<&ItemDataManager::reduceCloth>("reduceCloth")
        .method<&ItemDataManager::reduceCommonItem>("reduceCommonItem")
        .method<&ItemDataManager::delFurniture>("delFurniture")
        .method<&ItemDataManager::delCloth>("delCloth")
        .method<&ItemDataManager::delCommonItem>("delCommonItem")
        .method<&ItemDataManager::cleanFurniture>("cleanFurniture")
        .method<&ItemDataManager::cleanCloth>("cleanCloth")
        .method<&ItemDataManager::cleanCommonItem>("cleanCommonItem")
        .method<&ItemDataManager::getItemNum>("getItemNum")
        .method<&ItemDataManager::getFurnitureNum>("getFurnitureNum")
        .method<&ItemDataManager::getClothNum>("getClothNum")
        .method<&ItemDataManager::getCommonItemNum>("getCommonItemNum")
        .method<&ItemDataManager::isFurnitureExist>("isFurnitureExist")
        .method<&ItemDataManager::isClothExist>("isClothExist")
        .method<&ItemDataManager::isCommonItemExist>("isCommonItemExist")
        .method<&ItemDataManager::findFurnitureByIDAndUid>("findFurnitureByIDAndUid")
        .method<&ItemDataManager::findClothByIDAndUid>("findClothByIDAndUid")
        .method<&ItemDataManager::findCommonItemByID>("findCommonItemByID")
        .method<&ItemDataManager::setGetTime>("setGetTime")
        .method<&ItemDataManager::getTime>("getTime")
        .method<&ItemDataManager::delGetTime>("delGetTime")
        .method<&ItemDataManager::getInUseClothID>("getInUseClothID")
        .method<&ItemDataManager::getClothInuseUID>("getClothInuseUID")
        .method<&ItemDataManager::getClothUnUseNum>("getClothUnUseNum")
        .method<&ItemDataManager::getAllHaveClothID>("getAllHaveClothID")
        // The states of clothes are the bag's: MyTools.fixClothState().
        .method<nothing>("useCloth")
        .method<nothing>("unLoadCloth")
        .method<nothing>("unLoadFurniture");
}
