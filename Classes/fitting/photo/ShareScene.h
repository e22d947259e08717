#pragma once

#include <string>

#include "engine/scene/Layer.h"

class RenderTexture;

// A screen with which photos are taken. Its controls give way to a frame while it takes one.
class PhotoScreen {
public:
    virtual ~PhotoScreen() = default;
    virtual void SetPaizhaoMode(bool taking) = 0;
};

// Where the photo under way is kept, in the writable folder; each photo has a name of its own.
std::string photoFile();
bool savePhoto(RenderTexture* photo);  // there, or tells the player that it can't be

// The panel over a photo that was just taken. A tap beside it throws the photo away and leads back to the screen that
// took it.
//   auto* panel = ShareScene::create(-384);
//   addChild(panel, 110);
//   panel->initWithNode(this);
class ShareScene : public Layer {
public:
    static ShareScene* create(int touchPriority) { return make<ShareScene>(touchPriority); }
    explicit ShareScene(int touchPriority = -384);
    bool init() override;

    void initWithNode(Node* photoScreen) { pShare = photoScreen; }
    void isClientValidBtnClickHandler() {}  // of the share buttons: what they do is up to the scripts

    bool ccTouchBegan(Touch* touch) override;

    Weak<Node> pShare;

private:
    void close();

    Weak<Node> frame_;
};
