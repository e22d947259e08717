#pragma once

#include "Classes/room/virtualHelloWorld.h"

class player_new;

// The room of the story world. Everybody in it is a player_new.
class HelloWorld_new : public virtualHelloWorld {
    LINK_PROPERTY(Ref, Array, TaskGroundArray)  // its rugs, to which tasks may lead

public:
    static HelloWorld_new* create();
    HelloWorld_new();
    bool init() override;
    void onEnter() override;

    virtualPlayer* onlyCreatePlayer() override;
    void createSelf() override;
    player_new* findCharacter(int userId);  // the player too
    player_new* getOwnCharacter() const;
    void showCharacters(bool shown);
    bool judgePlayerVisible(virtualPlayer* avatar) override;

    carpetItem* findRug(int uniqueId) const;
    // "yes" shows a piece on the floor, anything else hides it. It stays in the way.
    void setFurnitureOpa(int uniqueId, const std::string& flag);

private:
    bool hidesCharacters_ = false;
};
