#pragma once

#include "Classes/room/virtualHelloWorld.h"

// The room of a home, a couple's home, a character or the town.
class HelloWorld : public virtualHelloWorld {
public:
    static HelloWorld* create() { return make<HelloWorld>(); }

    bool init() override;
    void initFurnitureData() override;
    void initPlayerData() override;
    void refreshAllPlayer() override;

    void showRandomJiZhangButton();  // in the town: somebody offers a high five
    void clipWindowFucn();           // saves a picture of the player's own room, for the list of rooms
    // Ends the tour through the town: its guide goes, and the others are seen again. Stands in town/npcs.
    void noviceGuide_delayDeleteNPC2(float seconds);

private:
    void addHouseKeeper();
};
