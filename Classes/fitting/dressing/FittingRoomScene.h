#pragma once

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/Whereabouts.h"

class Scene;
class Sprite;

class FittingRoomScene : public heroShowLayer {
public:
    static constexpr int kSceneTag = 5, kTag = kFittingRoomTag;

    static Scene* scene(int mode);
    static FittingRoomScene* getFittingRoomScene();  // the one on stage, or null
    using heroShowLayer::heroShowLayer;

    void changeClothesSuccess(const std::vector<int>& uniqueIds, const std::vector<int>& itemIds,
                              const std::vector<int>& types);
    void setPaiZhaoMode(bool on);  // while the player takes photos, the room's own buttons rest

    Weak<Sprite> background;  // made by CommonUtils::createFittingRoomBgImg()
};
