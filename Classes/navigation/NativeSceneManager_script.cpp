#include "Classes/navigation/NativeSceneManager.h"
#include "engine/script/Binder.h"

BIND(app) {
    using Scenes = NativeSceneManager;
    module.type<Scenes>("NativeSceneManager")
        .function<&Scenes::enterStory>("enterStory")
        .function<&Scenes::enterHouseKeeper>("enterHouseKeeper")
        .function<&Scenes::enterHouse>("enterHouse")
        .function<&Scenes::enterFittingRoom>("enterFittingRoom")
        .function<&Scenes::enterArena>("enterArena")
        .function<&Scenes::enterPublic>("enterPublic")
        .function<&Scenes::enterGarden>("enterGarden")
        .function<&Scenes::showVisit>("showVisit")
        .function<&Scenes::showAchievements>("showAchievements")
        .function<&Scenes::showSkill>("showSkill")
        .function<&Scenes::showNpc>("showNpc")
        .function<&Scenes::showDream>("showDream")
        .function<&Scenes::showWabaoShop>("showWabaoShop")
        .function<&Scenes::showMakeUp>("showMakeUp");
}
