#pragma once

#include <string>

#include "Classes/room/RoomLinks.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"

class virtualFurniture;
class virtualHelloWorld;

constexpr float moveBtnOffset = 32;

// The handle of the room's control panel. It hands its touches to the lifted piece, which moves as far as they do.
class moveBtn : public Sprite, public TouchDelegate {
public:
    static moveBtn* create(const std::string& picture);  // null when the picture is missing

    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    Weak<virtualHelloWorld> room_;
    InRoom<virtualFurniture> target_;
};
