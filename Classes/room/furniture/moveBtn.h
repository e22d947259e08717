#pragma once

#include <string>

#include "Classes/room/RoomLinks.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"

class virtualFurniture;
class virtualHelloWorld;

constexpr float moveBtnOffset = 32;

// The handle of the room's control panel. It hands its touches to the lifted piece, as if they were on that.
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
    Touch* shifted(const Touch* touch, float raise, float offset) const;

    Weak<virtualHelloWorld> room_;
    InRoom<virtualFurniture> target_;
};
