#pragma once

#include <vector>

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/room/SceneFlow.h"
#include "Classes/ui/Ui.h"

class Scene;

enum HOUSEKEEPER_RETURNTYPE : int { HOUSEKEEPER_RETURN_HUB = 1, HOUSEKEEPER_RETURN_HOME = 2 };

// The housekeeper's room: the large figure says a line, and can be renamed and dressed.
class houseKeeperScene : public heroShowLayer {
public:
    static constexpr int kSceneTag = 10, kTag = 201;

    static Scene* scene(HOUSEKEEPER_RETURNTYPE returnType);  // the figure's sex is fittingRoomSex
    static std::vector<int> getClothVec();
    using heroShowLayer::heroShowLayer;
    using heroShowLayer::init;

    bool init(int priority) override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;
    void setReturnType(HOUSEKEEPER_RETURNTYPE type) { returnType_ = type; }
    void refreshTitleAndName();
    void openNaming();  // if the player has asked for it

private:
    Ui addTitle();
    void addTalk();
    void addWord_animation();
    void skip();
    void back();
    void nick();
    void enterFittingRoom();

    HOUSEKEEPER_RETURNTYPE returnType_ = HOUSEKEEPER_RETURN_HUB;
    WayBackIn wayBack_;
    Ui topBar_, talkBubble_, nameLabel_, talkRichText_;
    std::vector<home::TypedPiece> talk_;
    std::size_t typed_ = 0;
    bool renames_ = false;
};
