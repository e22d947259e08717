// Furniture that is dragged about a room and hit only where its picture is.
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"
#include "tests/fixtures/Screen.h"

namespace {

// A ring: transparent in the middle.
Image ring(int size) {
    Image image{size, size, std::vector<uint8_t>(static_cast<std::size_t>(size) * size * 4)};
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            float distance = Point(x + 0.5f, y + 0.5f).distance({size / 2.f, size / 2.f}) / static_cast<float>(size);
            if (distance > 0.25f && distance < 0.5f) std::fill_n(&image.pixels[4 * (y * size + x)], 4, 255);
        }
    return image;
}

class Furniture : public Sprite, public TouchDelegate {
public:
    static Furniture* create(Texture* picture) { return make<Furniture>(picture); }
    explicit Furniture(Texture* picture) { setTexture(picture); }

    void onEnter() override {
        Sprite::onEnter();
        director().getTouchDispatcher().addTargeted(this, -3, true);
    }
    void onExit() override {
        director().getTouchDispatcher().remove(this);
        Sprite::onExit();
    }
    bool ccTouchBegan(Touch* touch) override { return contains(touch) && isSolidAt(toNode(touch)); }
    void ccTouchMoved(Touch* touch) override { setPosition(getPosition() + touch->getDelta()); }

private:
    bool isSolidAt(Point point) {
        static Ref<RenderTexture> canvas = RenderTexture::create(1, 1);
        auto* picture = Sprite::create(getTexture());
        picture->setAnchor(0, 0);
        picture->setPosition(-point);
        canvas->begin({0, 0, 0, 0});
        canvas->visit(picture);
        auto pixel = canvas->readPixel(0, 0);
        canvas->end();
        return pixel && pixel->a > 0;
    }
};

}  // namespace

class RoomTest : public Screen {};

TEST_F(RoomTest, FurnitureIsTakenByItsBodyAndNotByItsHole) {
    auto* room = ColorLayer::create({120, 160, 130});
    auto* chair = Furniture::create(Texture::create(ring(100)));
    auto* table = Furniture::create(Texture::create(ring(100)));
    chair->setPosition(300, 500);
    table->setPosition(300, 500);
    table->setColor({230, 180, 120});
    room->addChild(table);
    room->addChild(chair);
    show(room);

    drag({300, 500}, {400, 500});
    EXPECT_EQ(chair->getPosition(), Point(300, 500));

    drag({338, 500}, {438, 520});
    EXPECT_EQ(chair->getPosition(), Point(400, 520)) << "the one on top moves";
    EXPECT_EQ(table->getPosition(), Point(300, 500));
    savePicture("room");
}
