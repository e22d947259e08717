// What drawing looks like, told by pixels.
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"
#include "tests/Screen.h"

namespace {

Texture* plain(Color4 color, int width = 100, int height = 100) {
    Image image{width, height, {}};
    for (int i = 0; i < width * height; ++i)
        image.pixels.insert(image.pixels.end(), {color.r, color.g, color.b, color.a});
    return Texture::create(image);
}

}  // namespace

class Drawing : public Screen {
protected:
    Node* stage = nullptr;
    void SetUp() override {
        Screen::SetUp();
        stage = ColorLayer::create({200, 200, 200});
        show(stage);
    }
    Sprite* put(Sprite* sprite, Point place) {
        sprite->setPosition(place);
        stage->addChild(sprite);
        return sprite;
    }
};

TEST_F(Drawing, HalfTransparentPicturesMixWithWhatLiesBelow) {
    put(Sprite::create(plain({255, 0, 0})), {100, 100});
    put(Sprite::create(plain({0, 0, 255, 128})), {300, 100});
    put(Sprite::create(plain({0, 0, 0})), {500, 100})->setOpacity(128);
    frames();
    savePicture("drawing");
    EXPECT_EQ(pixel({100, 100}), Color4(255, 0, 0));
    EXPECT_EQ(pixel({300, 100}), Color4(100, 100, 228));
    EXPECT_EQ(pixel({500, 100}), Color4(100, 100, 100));
}

TEST_F(Drawing, EveryWindowIsAsWideAsTheDesign) {
    struct {
        int width, height;
        float origin;
    } windows[] = {{640, 1136, 0}, {768, 1024, 141.3f}, {1080, 2340, -125.3f}, {720, 1280, -0.9f}};
    for (auto& window : windows) {
        view().resize(window.width, window.height);
        frames();
        EXPECT_NEAR(director().getVisibleOrigin().y, window.origin, 0.05f) << window.width;
        EXPECT_NEAR(director().getVisibleSize().height, 1136 - 2 * window.origin, 0.1f) << window.width;
        EXPECT_EQ(director().getWinSize(), Size(640, 1136));
        Image image = picture();
        EXPECT_EQ(Size(image.width, image.height), Size(window.width, window.height));
        EXPECT_EQ(pixel({1, director().getVisibleOrigin().y + 2}), Color4(200, 200, 200));
    }
}
