// Pictures, sheets and the caches that hold them.
#include <SDL_image.h>
#include <png.h>

#include <random>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Layer.h"
#include "tests/fixtures/Screen.h"

// Saves small pictures and sheets into the test folder, loads them through Image, the two caches
// and Sprite, and compares sizes or single pixels on the screen. The saved pictures carry their
// own coordinates, red for the column and green for the row counted from the top, so a colour on
// the screen tells which pixel of the file was drawn there. The folder is added as a search path
// before each test, so pictures are written with the folder and loaded by their bare names. Other
// tests feed the decoders cut, mislabelled or oversized data, which must give null or an empty
// image.
class Pictures : public Screen {
protected:
    void SetUp() override {
        Screen::SetUp();
        Files::get().addSearchPath(device.folder);
    }
    void save(const std::string& name, int width, int height) {
        std::vector<uint8_t> pixels;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                pixels.insert(pixels.end(), {static_cast<uint8_t>(x), static_cast<uint8_t>(y), 0, 255});
        // The extra parentheses keep the macro from splitting the braces at their commas. A
        // failure here leaves this helper but not the test that called it.
        ASSERT_TRUE((Image{width, height, std::move(pixels)}.savePng(device.folder + name)));
    }
    void saveText(const std::string& name, const std::string& text) { Files::get().write(device.folder + name, text); }
};

TEST_F(Pictures, AreFoundAsFileThenAsFrame) {
    save("ui/sheet.png", 64, 64);
    save("ui/file.png", 10, 20);
    // The sheet mixes two ways of writing a frame: strings in braces, and single numbers as in
    // "old.png", whose height of -10 has to count as 10. The texture's name is looked up beside
    // the sheet, so "sheet.png" means ui/sheet.png.
    saveText("ui/sheet.plist", R"(<plist version="1.0"><dict>
        <key>frames</key><dict>
          <key>part.png</key><dict>
            <key>frame</key><string>{{2,4},{30,20}}</string>
            <key>offset</key><string>{1,-2}</string>
            <key>rotated</key><false/>
            <key>sourceSize</key><string>{40,50}</string></dict>
          <key>turned.png</key><dict>
            <key>frame</key><string>{{40,0},{20,10}}</string>
            <key>offset</key><string>{0,0}</string>
            <key>rotated</key><true/>
            <key>sourceSize</key><string>{20,10}</string></dict>
          <key>old.png</key><dict>
            <key>x</key><integer>10</integer><key>y</key><integer>20</integer>
            <key>width</key><integer>20</integer><key>height</key><integer>10</integer>
            <key>offsetX</key><real>0</real><key>offsetY</key><real>0</real>
            <key>originalWidth</key><integer>20</integer><key>originalHeight</key><integer>-10</integer></dict>
          <key>ui/file.png</key><dict>
            <key>frame</key><string>{{0,0},{5,5}}</string></dict>
        </dict>
        <key>metadata</key><dict><key>textureFileName</key><string>sheet.png</string></dict>
      </dict></plist>)");
    EXPECT_EQ(Sprite::create("part.png"), nullptr);
    ASSERT_TRUE(FrameCache::get().addSheet("ui/sheet.plist"));
    ASSERT_TRUE(FrameCache::get().addSheet("ui/sheet.plist")) << "repeating is harmless";

    auto* part = Sprite::create("part.png");
    ASSERT_TRUE(part);
    EXPECT_EQ(part->getContentSize(), Size(40, 50)) << "as before it was cut";
    part->setAnchor(0, 0);
    part->setPosition(100, 100);
    auto* turned = Sprite::create("turned.png");
    turned->setAnchor(0, 0);
    turned->setPosition(200, 100);
    auto* old = Sprite::create("old.png");
    old->setPosition(310, 105);
    auto* root = Node::create();
    for (auto* sprite : {part, turned, old}) root->addChild(sprite);
    show(root);
    // The stored part is 30 × 20; its middle lies at (21, 23) of the whole picture.
    EXPECT_EQ(pixel({106.5f, 132.5f}), Color4(2, 4, 0));
    EXPECT_EQ(pixel({135.5f, 113.5f}), Color4(31, 23, 0));
    EXPECT_EQ(pixel({105.5f, 132.5f}), Color4(0, 0, 0)) << "cut away";
    // Lies in the sheet turned clockwise: its top-left corner is the top-right one there.
    EXPECT_EQ(pixel({200.5f, 109.5f}), Color4(49, 0, 0));
    EXPECT_EQ(pixel({219.5f, 100.5f}), Color4(40, 19, 0));

    EXPECT_EQ(pixel({300.5f, 109.5f}), Color4(10, 20, 0));

    // The sheet has a frame of 5 × 5 under the same name, so the size shows which of the two was
    // taken.
    EXPECT_EQ(Sprite::create("ui/file.png")->getContentSize(), Size(10, 20)) << "a file goes before a frame";
    FrameCache::get().removeSheet("ui/sheet.plist");
    EXPECT_EQ(Sprite::create("part.png"), nullptr);
    EXPECT_TRUE(part->getTexture()) << "what is shown stays";
}

TEST_F(Pictures, ChangeWhileTheirSpriteLives) {
    save("a.png", 10, 20);
    save("b.png", 30, 40);
    auto* sprite = Sprite::create("a.png");
    sprite->setAnchor(0, 0);
    sprite->setFlippedX(true);
    sprite->addChild(Node::create(), 1, 7);
    EXPECT_TRUE(sprite->setPicture("b.png"));
    EXPECT_EQ(sprite->getContentSize(), Size(30, 40));
    // A new picture brings its own size and the middle as anchor, so an anchor set before is lost,
    // while the flip and the children stay. A picture that can't be found changes nothing.
    EXPECT_EQ(sprite->getAnchor(), Point(0.5f, 0.5f));
    EXPECT_TRUE(sprite->isFlippedX());
    EXPECT_TRUE(sprite->getChildByTag(7));
    EXPECT_FALSE(sprite->setPicture("missing.png"));
    EXPECT_EQ(sprite->getContentSize(), Size(30, 40));
}

TEST_F(Pictures, StayCachedWhileTheyAreUsed) {
    save("a.png", 10, 20);
    save("b.png", 10, 20);
    std::vector<std::string> added;
    TextureCache::get().setAddImgCallBack([&](const std::string& path) { added.push_back(path); });
    // The Ref keeps this sprite and with it the texture. The two sprites below belong to the
    // release pool alone.
    Ref<Sprite> used = Sprite::create("a.png");
    Sprite::create("b.png");
    Sprite::create("a.png");
    // The callback reports what was really loaded; the second "a.png" comes out of the cache and
    // isn't told again.
    EXPECT_EQ(added, (std::vector<std::string>{device.folder + "a.png", device.folder + "b.png"}));
    // The pool has to be emptied first, or the sprite of "b.png" would still hold its texture and
    // removeUnused would keep it.
    drainReleasePool();
    TextureCache::get().removeUnused();
    EXPECT_TRUE(TextureCache::get().get("a.png"));
    EXPECT_FALSE(TextureCache::get().get("b.png"));
    // The callback writes into a local list, so it must be taken away before this function ends.
    TextureCache::get().setAddImgCallBack(nullptr);
}

TEST_F(Pictures, LoadInTheBackground) {
    save("a.png", 10, 20);
    // The PNG signature is whole, so the file is taken for a PNG and fails while it is decoded.
    saveText("broken.png", "\x89PNG\r\n\x1a\n and no more");
    std::vector<Texture*> loaded;
    auto done = [&](Texture* texture) { loaded.push_back(texture); };
    TextureCache::get().addAsync("a.png", done);
    TextureCache::get().addAsync("broken.png", done);
    TextureCache::get().addAsync("a.pvr.ccz", done);
    // The callbacks come while frames are played, not within the call, and in the order of the
    // requests. A picture that fails still calls back, with null; otherwise a caller would wait
    // forever.
    EXPECT_TRUE(loaded.empty());
    ASSERT_TRUE(playUntil([&] { return loaded.size() == 3; }));
    EXPECT_EQ(loaded[0]->getWidth(), 10);
    EXPECT_EQ(loaded[1], nullptr);
    EXPECT_EQ(loaded[2]->getWidth(), 10) << "a packed picture that is missing falls back to the plain one";
}

TEST_F(Pictures, AreToldApartByTheirContent) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 30, 20, 24, SDL_PIXELFORMAT_RGB24);
    SDL_FillRect(surface, nullptr, SDL_MapRGB(surface->format, 200, 100, 50));
    // A JPEG under the name of a PNG: the first bytes have to decide on the decoder, not the
    // ending. JPEG loses a little, hence the tolerance of 5, and it has no alpha, which must come
    // out as 255.
    ASSERT_EQ(IMG_SaveJPG(surface, (device.folder + "photo.png").c_str(), 95), 0);
    SDL_FreeSurface(surface);
    Image photo = Image::load("photo.png");
    ASSERT_EQ(photo.width, 30);
    ASSERT_EQ(photo.height, 20);
    EXPECT_NEAR(photo.pixels[0], 200, 5);
    EXPECT_NEAR(photo.pixels[2], 50, 5);
    EXPECT_EQ(photo.pixels[3], 255);
}

TEST_F(Pictures, LargeOnesArriveWholeThoughTheyComeInStrips) {
    save("large.png", 250, 201);
    // One texture is loaded from the file by the cache, the other is made from an image already
    // decoded; drawn unscaled, both must give back the file's pixels exactly.
    for (Texture* texture : {TextureCache::get().add("large.png"), Texture::create(Image::load("large.png"))}) {
        auto* canvas = RenderTexture::create(250, 201);
        auto* sprite = Sprite::create(texture);
        sprite->setAnchor(0, 0);
        canvas->begin();
        canvas->visit(sprite);
        canvas->end();
        EXPECT_TRUE(canvas->readImage().pixels == Image::load("large.png").pixels);
        // An image handed in for reuse may have the wrong size, here 2 × 2, and has to be fitted
        // to the canvas.
        Image used{2, 2, Bytes(16)};
        EXPECT_TRUE(canvas->readImage(used) && used.width == 250 && used.pixels == canvas->readImage().pixels);
        // readPixel counts rows from the bottom, so row 0 is the file's last row, 200.
        EXPECT_EQ(canvas->readPixel(249, 0), Color4(249, 200, 0, 255));
    }
    const std::string whole = Files::get().getFileContent("large.png");
    // Two thirds of the file can yield many good rows before the data ends. A picture begun like
    // that must still be given up as a whole.
    saveText("cut.png", whole.substr(0, whole.size() * 2 / 3));
    EXPECT_EQ(TextureCache::get().add("cut.png"), nullptr);
}

TEST_F(Pictures, LookTheSameHoweverTheyArePacked) {
    std::mt19937 random(1);
    // Takes the five PNG row filters one by one, then all of them together with interlacing, and
    // at last rows of 32,000 bytes, some 4.5 MB of pixels in all.
    for (auto [filters, interlacing, width] : {std::tuple{PNG_FILTER_NONE, PNG_INTERLACE_NONE, 37},
                                               {PNG_FILTER_SUB, PNG_INTERLACE_NONE, 37},
                                               {PNG_FILTER_UP, PNG_INTERLACE_NONE, 37},
                                               {PNG_FILTER_AVG, PNG_INTERLACE_NONE, 37},
                                               {PNG_FILTER_PAETH, PNG_INTERLACE_NONE, 37},
                                               {PNG_ALL_FILTERS, PNG_INTERLACE_ADAM7, 37},
                                               {PNG_ALL_FILTERS, PNG_INTERLACE_NONE, 8000}}) {
        const int height = 140;
        Bytes pixels(static_cast<std::size_t>(width) * height * 4);
        // A slow rise with a little noise gives the filters something to predict and something to
        // get wrong. Alpha varies as well, so loading must not multiply it into the colours.
        for (std::size_t i = 0; i < pixels.size(); ++i) pixels[i] = static_cast<uint8_t>(i / 7 + random() % 9);
        std::vector<png_bytep> rows;
        // The rows point into the pixels, which therefore must not be resized before the file is
        // written.
        for (int y = 0; y < height; ++y) rows.push_back(&pixels[static_cast<std::size_t>(y) * width * 4]);

        FILE* file = std::fopen((device.folder + "packed.png").c_str(), "wb");
        png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
        png_infop info = png_create_info_struct(png);
        png_init_io(png, file);
        png_set_IHDR(png, info, width, height, 8, PNG_COLOR_TYPE_RGBA, interlacing, PNG_COMPRESSION_TYPE_DEFAULT,
                     PNG_FILTER_TYPE_DEFAULT);
        png_set_filter(png, PNG_FILTER_TYPE_BASE, filters);
        png_set_rows(png, info, rows.data());
        png_write_png(png, info, PNG_TRANSFORM_IDENTITY, nullptr);
        png_destroy_write_struct(&png, &info);
        // Closing brings the buffered rest to the disk, so it has to come before loading.
        std::fclose(file);
        EXPECT_TRUE(Image::load("packed.png").pixels == pixels) << filters << ", " << interlacing << ", " << width;
    }
}

TEST_F(Pictures, RefuseHostileBytes) {
    save("a.png", 10, 20);
    Bytes good = *Files::get().read("a.png");
    auto decodes = [](const Bytes& bytes) { return static_cast<bool>(Image::decode(bytes.data(), bytes.size())); };
    EXPECT_TRUE(decodes(good));
    // The last 12 bytes are the closing IEND chunk, behind all the pixels, so cuts inside it
    // aren't tested. Any shorter beginning must be refused.
    for (std::size_t size = 0; size < good.size() - 12; ++size)
        EXPECT_FALSE(decodes(Bytes(good.begin(), good.begin() + size)));
    Bytes huge = good;
    huge[16] = 0x7f;  // a width of two thousand million
    EXPECT_FALSE(decodes(huge));
    // A JPEG header that promises 65,535 × 65,535 pixels, about 17 GB once unpacked, and then
    // ends.
    Bytes jpeg = {0xff, 0xd8, 0xff, 0xc0, 0, 17, 8, 0xff, 0xff, 0xff, 0xff, 3};
    EXPECT_FALSE(decodes(jpeg));
    uint8_t pixels[16] = {};
    // Six pixels of 4 bytes need 24, but 16 are given. In the next line the size is 2 to the power
    // of 34, which would be 0 in 32 bits and seem to fit. Eight pixels of 2 bytes fill the 16
    // exactly.
    EXPECT_EQ(Texture::create(pixels, 16, Texture::Format::RGBA8888, 2, 3), nullptr);
    EXPECT_EQ(Texture::create(pixels, 16, Texture::Format::RGBA8888, 65536, 65536), nullptr);
    EXPECT_TRUE(Texture::create(pixels, 16, Texture::Format::RGBA4444, 2, 4));
}

TEST_F(Pictures, ThatAreNotThereBecomePlatesWhereTheSettingsSaySo) {
    EXPECT_EQ(Sprite::create("ui/shopUI/shopUI_buyBtn.png"), nullptr);
    // "UI" also occurs in both shop names but must not win, as it isn't how they begin. "shopUI"
    // begins both, and the button still has to get the closer match, 160 × 64. The third picture
    // has no line at all and gets a plate nonetheless.
    saveText("sizes.txt", "UI 9 9\nshopUI_buy 160 64\nshopUI 300 200\ndigits 200 30 01234\n");
    Settings::get().set("pictures.plates", "sizes.txt");
    auto* root = ColorLayer::create({255, 255, 255});
    float y = 100;
    for (const char* name :
         {"ui/shopUI/shopUI_buyBtn.png", "ui/shopUI/shopUI_mainBG.png", "玫瑰_连衣裙.png", "digits.png"}) {
        auto* sprite = Sprite::create(name);
        ASSERT_TRUE(sprite);
        sprite->setPosition(320, y += 200);
        root->addChild(sprite);
    }
    EXPECT_EQ(root->getChildren()[0]->getContentSize(), Size(160, 64));
    EXPECT_EQ(root->getChildren()[1]->getContentSize(), Size(300, 200));
    show(root);
    savePicture("plates");
    // A plate stands in for the picture alone; the file must still count as missing.
    EXPECT_FALSE(Files::get().exists("ui/shopUI/shopUI_buyBtn.png"));
}

TEST_F(Pictures, TellWhereTheyAreOpaque) {
    Image half{8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)};
    // The first four columns of the first four rows are opaque, the top-left quarter. All colours
    // stay white, so alpha is the one thing to go by.
    for (int pixel = 0; pixel < 64; ++pixel) half.pixels[pixel * 4 + 3] = pixel % 8 < 4 && pixel < 32 ? 255 : 0;
    ASSERT_TRUE(half.savePng(device.folder + "corner.png"));
    auto* sprite = Sprite::create("corner.png");
    sprite->setPosition(700, 300);  // beyond the screen
    sprite->setScale(10);
    show(sprite);
    // Scaled by 10 the sprite reaches from 660 to 740 and from 260 to 340. This point is column 2
    // and row 2 of the picture; the clear ones are column 6, row 6 and a place beside it. Flipping
    // moves the opaque quarter to the right.
    EXPECT_TRUE(sprite->isOpaqueAt({680, 320}));
    for (Point clear : {Point(720, 320), {680, 280}, {600, 320}}) EXPECT_FALSE(sprite->isOpaqueAt(clear));
    sprite->setFlippedX(true);
    EXPECT_TRUE(sprite->isOpaqueAt({720, 320}));
}
