// What drawing looks like, told by pixels.
#include "engine/draw/ClippingNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Layer.h"
#include "engine/ui/ProgressTimer.h"
#include "tests/fixtures/Screen.h"

namespace {

constexpr Color4 kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kGround{200, 200, 200};

Image plain(Color4 color, int width = 100, int height = 100) {
    Image image{width, height, {}};
    for (int i = 0; i < width * height; ++i)
        image.pixels.insert(image.pixels.end(), {color.r, color.g, color.b, color.a});
    return image;
}

// Red left, green right; above them blue left, white right.
Image quarters(int size = 100) {
    Image image = plain(kWhite, size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            bool left = x < size / 2, top = y < size / 2;
            Color4 color = top ? (left ? kBlue : Color4()) : (left ? kRed : kGreen);
            uint8_t* pixel = &image.pixels[4 * (static_cast<std::size_t>(y) * size + x)];
            pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b;
        }
    return image;
}

DrawNode* box(const Rect& rect, Color4 color = {}) {
    auto* node = DrawNode::create();
    node->drawRect(rect, color);
    return node;
}

}  // namespace

class Drawing : public Screen {
protected:
    Node* stage = nullptr;
    void SetUp() override {
        Screen::SetUp();
        stage = ColorLayer::create(kGround);
        show(stage);
    }
    template <class T>
    T* put(T* node, Point place, Node* parent = nullptr) {
        node->setPosition(place);
        (parent ? parent : stage)->addChild(node);
        return node;
    }
    Sprite* put(const Image& image, Point place) { return put(Sprite::create(Texture::create(image)), place); }
};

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
        EXPECT_EQ(image.width, window.width);
        EXPECT_EQ(image.height, window.height);
        EXPECT_EQ(pixel({1, director().getVisibleOrigin().y + 2}), kGround);
    }
}

TEST_F(Drawing, PicturesMixWithWhatLiesBelow) {
    put(plain(kRed), {100, 100});
    put(plain({0, 0, 255, 128}), {300, 100});
    put(plain({0, 0, 0}), {500, 100})->setOpacity(128);
    put(plain({100, 0, 0}), {100, 300})->setBlend(Blend::Additive);
    put(plain({255, 255, 255}), {300, 300})->setColor({0, 128, 0});
    auto* parent = put(Node::create(), {500, 300});
    parent->setOpacity(128);
    put(Sprite::create(Texture::create(plain(kBlue))), {0, 0}, parent);
    frames();
    EXPECT_EQ(pixel({100, 100}), kRed);
    EXPECT_EQ(pixel({300, 100}), Color4(100, 100, 228));
    EXPECT_EQ(pixel({500, 100}), Color4(100, 100, 100));
    EXPECT_EQ(pixel({100, 300}), Color4(255, 200, 200));
    EXPECT_EQ(pixel({300, 300}), Color4(0, 128, 0));
    EXPECT_EQ(pixel({500, 300}), kBlue) << "children only fade along when their parent says so";
    parent->setCascading(true);
    frames();
    EXPECT_EQ(pixel({500, 300}), Color4(100, 100, 228));
    savePicture("mixing");
}

TEST_F(Drawing, SpritesTurnAndShowPartsOfTheirPicture) {
    auto* sprite = put(quarters(), {300, 300});
    frames();
    EXPECT_EQ(pixel({275, 275}), kRed);
    EXPECT_EQ(pixel({325, 275}), kGreen);
    EXPECT_EQ(pixel({275, 325}), kBlue);
    sprite->setFlippedX(true);
    frames();
    EXPECT_EQ(pixel({275, 275}), kGreen);
    sprite->setFlippedY(true);
    frames();
    EXPECT_EQ(pixel({325, 325}), kRed);
    sprite->setFlippedX(false);
    sprite->setFlippedY(false);
    sprite->setRotation(90);
    frames();
    EXPECT_EQ(pixel({275, 275}), kGreen) << "clockwise";
    sprite->setRotation(0);
    sprite->setTexture(sprite->getTexture(), {50, 50, 50, 50});
    frames();
    EXPECT_EQ(sprite->getContentSize(), Size(50, 50));
    EXPECT_EQ(pixel({280, 320}), kGreen);
}

TEST_F(Drawing, GreyPicturesIgnoreColourAndOpacity) {
    auto* sprite = put(plain({200, 100, 50}), {100, 100});
    sprite->setColor({255, 0, 0});
    sprite->setOpacity(10);
    sprite->setShader(Shader::gray());
    auto* batch = put(SpriteBatch::create("none.png"), {300, 100});
    put(Sprite::create(Texture::create(plain({200, 100, 50}))), {0, 0}, batch);
    batch->setShader(Shader::byKey("ShaderTexture_Gray"));
    auto* slices = put(NineSlice::create(Frame::create(Texture::create(plain({200, 100, 50})))), {500, 100});
    slices->getChildren()[0]->setShader(Shader::gray());
    frames();
    for (float x : {100.f, 300.f, 500.f}) EXPECT_EQ(pixel({x, 100}), Color4(124, 124, 124)) << x;
    batch->setShader(Shader::byKey("ShaderTextureColor"));
    frames();
    EXPECT_EQ(pixel({300, 100}), Color4(200, 100, 50));
    EXPECT_EQ(Shader::byKey("none"), nullptr);
}

TEST_F(Drawing, NineSlicesStretchTheirMiddleOnly) {
    // A frame of 10 pixels around a white field.
    Image image = plain(kRed, 60, 60);
    for (int y = 10; y < 50; ++y)
        for (int x = 10; x < 50; ++x) std::fill_n(&image.pixels[4 * (y * 60 + x)], 4, 255);
    auto* slices = put(NineSlice::create(Frame::create(Texture::create(image))), {300, 300});
    EXPECT_EQ(slices->getContentSize(), Size(60, 60));
    slices->setInsets({10, 10, 10, 10});
    slices->setContentSize({400, 200});
    frames();
    savePicture("nine-slice");
    for (Point corner : {Point(105, 205), Point(495, 395), Point(300, 208), Point(108, 300)})
        EXPECT_EQ(pixel(corner), kRed) << toText(corner);
    EXPECT_EQ(pixel({120, 220}), Color4());
    EXPECT_EQ(pixel({480, 380}), Color4());
    slices->setContentSize({10, 200});  // no room for whole corners
    frames();
    EXPECT_EQ(pixel({298, 300}), kRed);
    EXPECT_EQ(pixel({293, 300}), kGround);
    EXPECT_EQ(NineSlice::create("missing.png"), nullptr);
}

TEST_F(Drawing, ClippedNodesNest) {
    auto* clip = put(ClippingNode::create(box({0, 0, 200, 200})), {100, 100});
    auto* inner = put(ClippingNode::create(box({100, 100, 200, 200})), {0, 0}, clip);
    put(box({0, 0, 400, 400}, kRed), {0, 0}, clip)->setZOrder(-1);
    put(box({0, 0, 400, 400}, kBlue), {0, 0}, inner);
    put(box({0, 0, 20, 20}, kGreen), {400, 150});
    frames();
    savePicture("clipped");
    EXPECT_EQ(pixel({150, 150}), kRed);
    EXPECT_EQ(pixel({250, 250}), kBlue);
    EXPECT_EQ(pixel({350, 350}), kGround);
    EXPECT_EQ(pixel({410, 160}), kGreen);

    inner->setInverted(true);
    frames();
    EXPECT_EQ(pixel({150, 150}), kBlue);
    EXPECT_EQ(pixel({250, 250}), kRed);
    EXPECT_EQ(pixel({350, 350}), kGround);

    clip->setStencil(box({0, 0, 50, 50}));
    frames();
    EXPECT_EQ(pixel({175, 175}), kGround) << "another stencil counts at once";
}

TEST_F(Drawing, ClearPartsOfAStencilCountOnlyWithoutAThreshold) {
    Image image = quarters();
    for (std::size_t i = 3; i < image.pixels.size() / 2; i += 4) image.pixels[i] = 0;  // the upper half
    auto* clip = put(ClippingNode::create(Sprite::create(Texture::create(image))), {300, 300});
    put(box({-100, -100, 200, 200}, kRed), {0, 0}, clip);
    frames();
    EXPECT_EQ(pixel({300, 325}), kRed);
    clip->setAlphaThreshold(0);
    frames();
    EXPECT_EQ(pixel({300, 325}), kGround);
    EXPECT_EQ(pixel({300, 275}), kRed);
}

TEST_F(Drawing, PolygonsAreFilledWhateverTheirShape) {
    auto* shapes = put(DrawNode::create(), {100, 100});
    // A U, given clockwise.
    shapes->drawPolygon({{0, 0}, {0, 300}, {100, 300}, {100, 100}, {200, 100}, {200, 300}, {300, 300}, {300, 0}}, kRed,
                        10, kBlue);
    std::vector<Point> circle;
    for (int i = 0; i < 360; ++i) {
        float angle = static_cast<float>(i * M_PI / 180);
        circle.emplace_back(150 + 60 * std::cos(angle), 400 + 60 * std::sin(angle));
    }
    shapes->drawPolygon(circle, kGreen, 0, {});
    frames();
    savePicture("shapes");
    EXPECT_EQ(pixel({150, 350}), kRed);
    EXPECT_EQ(pixel({250, 350}), kGround) << "between the arms";
    EXPECT_EQ(pixel({350, 350}), kRed);
    EXPECT_EQ(pixel({98, 200}), kBlue);
    EXPECT_EQ(pixel({250, 500}), kGreen);
    EXPECT_EQ(pixel({250, 445}), kGreen);
    EXPECT_EQ(pixel({250, 435}), kGround);
}

TEST_F(Drawing, ProgressShowsAPart) {
    auto timer = [&](Point place) {
        return put(ProgressTimer::create(Sprite::create(Texture::create(plain(kRed)))), place);
    };
    auto* fromLeft = timer({100, 100});
    auto* upwards = timer({300, 100});
    upwards->setBarChangeRate({0, 1});
    auto* round = timer({500, 100});
    round->setType(ProgressTimer::Type::Radial);
    for (auto* timer : {fromLeft, upwards, round}) timer->setPercentage(30);
    frames();
    savePicture("progress");
    EXPECT_EQ(pixel({75, 60}), kRed);
    EXPECT_EQ(pixel({85, 140}), kGround);
    EXPECT_EQ(pixel({340, 75}), kRed);
    EXPECT_EQ(pixel({260, 85}), kGround);
    EXPECT_EQ(pixel({530, 110}), kRed);
    EXPECT_EQ(pixel({470, 110}), kGround);
    fromLeft->setPercentage(250);
    EXPECT_EQ(fromLeft->getPercentage(), 100);
}

TEST_F(Drawing, RenderTargetsHoldWhatIsDrawnIntoThem) {
    Ref<RenderTexture> canvas = RenderTexture::create(200, 100);
    auto* sprite = Sprite::create(Texture::create(quarters()));
    sprite->setPosition(50, 50);
    auto* clip = ClippingNode::create(box({100, 0, 50, 50}));
    clip->addChild(box({0, 0, 200, 100}, {0, 0, 255, 128}));
    canvas->begin({0, 0, 0, 0});
    canvas->visit(sprite);
    canvas->visit(clip);
    EXPECT_EQ(canvas->readPixel(25, 25), kRed);
    canvas->end();
    EXPECT_EQ(canvas->readPixel(75, 25), kGreen);
    EXPECT_EQ(canvas->readPixel(125, 25), Color4(0, 0, 255, 128));
    EXPECT_EQ(canvas->readPixel(125, 75)->a, 0);
    EXPECT_EQ(canvas->readPixel(200, 0), std::nullopt);
    EXPECT_EQ(canvas->readPixel(0, -1), std::nullopt);

    ASSERT_TRUE(canvas->saveToFile("z-head/a/head.png"));
    Image saved = Image::load(device.folder + "z-head/a/head.png");
    ASSERT_EQ(saved.width, 200);
    EXPECT_EQ(saved.pixels[4 * (75 * 200 + 25)], 255) << "upright: red is at the bottom left";
    EXPECT_EQ(saved.pixels[4 * (25 * 200 + 25) + 2], 255);

    put(canvas.get(), {300, 300});
    frames();
    EXPECT_EQ(pixel({225, 275}), kRed) << "shown about its position";
    EXPECT_EQ(RenderTexture::create(0, 10), nullptr);
    EXPECT_EQ(RenderTexture::create(1 << 20, 10), nullptr);
}

TEST_F(Drawing, TheSceneItselfCanBePhotographed) {
    view().resize(768, 1024);
    auto* scene = director().getRunningScene();
    put(plain(kRed), {100, 200});
    float offset = director().getVisibleOrigin().y;
    auto* photo = RenderTexture::create(640, static_cast<int>(1136 - 2 * offset));
    scene->setPosition(0, -offset);
    photo->begin({0, 0, 0, 0});
    photo->visit(scene);
    photo->end();
    scene->setPosition(0, 0);
    EXPECT_EQ(photo->readPixel(100, static_cast<int>(200 - offset)), kRed);
    EXPECT_EQ(photo->readPixel(5, 5), kGround);
    EXPECT_EQ(photo->readPixel(635, 848), kGround);
    frames();
    EXPECT_EQ(pixel({100, 200}), kRed) << "the screen is as before";
}

TEST_F(Drawing, NodesOutsideTheScreenCostNothing) {
    frames();
    int before = Renderer::get().getDrawCalls();
    put(plain(kRed), {-51, 300});
    put(plain(kRed), {300, 1190});
    frames();
    EXPECT_EQ(Renderer::get().getDrawCalls(), before);
    put(plain(kRed), {-49, 300});
    frames();
    EXPECT_EQ(pixel({0.5f, 300}), kRed);
}

TEST_F(Drawing, NeighboursShareACall) {
    Ref<Texture> pictures[4];
    for (int i = 0; i < 4; ++i) pictures[i] = Texture::create(plain({static_cast<uint8_t>(50 * i), 0, 0}, 8, 8));
    for (int i = 0; i < 400; ++i)
        put(Sprite::create(pictures[i % 4]),
            {static_cast<float>(i % 20) * 30 + 20, static_cast<float>(i / 20) * 30 + 20});
    frames();
    EXPECT_LE(Renderer::get().getDrawCalls(), 2);
    EXPECT_EQ(pixel({20 + 30 * 3, 20}), Color4(150, 0, 0));
}
