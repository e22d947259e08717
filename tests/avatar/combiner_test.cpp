// Small pictures on shared textures.
#include <gmock/gmock.h>

#include "Classes/avatar/CombineTextureManager.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "tests/fixtures/Screen.h"

using testing::ElementsAre;

static CTOneFileData picture(float width, float height) { return {.rect = {0, 0, width, height}}; }

static std::vector<std::string> places(std::vector<CTOneFileData> data, Size page, PackCursor cursor = {}) {
    std::vector<CTOneFileData*> pictures;
    for (auto& one : data) pictures.push_back(&one);
    packPictures(pictures, page, cursor);
    std::vector<std::string> found;
    for (const auto& one : data) found.push_back(std::to_string(one.page) + toText(one.rect.origin));
    return found;
}

TEST(PackTest, PicturesFillRowsAndPages) {
    Size page(100, 100);
    EXPECT_THAT(places({picture(60, 10), picture(50, 10), picture(30, 10)}, page),
                ElementsAre("1{0.000000,0.000000}", "1{0.000000,11.000000}", "1{61.000000,0.000000}"));
    EXPECT_THAT(places({picture(10, 40), picture(100, 60), picture(100, 100)}, page),
                ElementsAre("3{0.000000,0.000000}", "2{0.000000,0.000000}", "1{0.000000,0.000000}"))
        << "the tallest comes first";
    EXPECT_THAT(places({picture(10, 10), picture(101, 10), picture(0, 0)}, page, {50, 20, 2, 10}),
                ElementsAre("2{50.000000,20.000000}", "0{0.000000,0.000000}", "0{0.000000,0.000000}"))
        << "behind the last row; what can't fit is left out";
}

class CombinerTest : public Screen {
protected:
    void SetUp() override {
        Screen::SetUp();
        Files::get().addSearchPath(device.folder);
    }
    void TearDown() override {
        CombineTextureManager::destoryInstance();
        Screen::TearDown();
    }
    // Clear, but for one rectangle from the top left.
    Image paint(int width, int height, int x, int y, int w, int h) {
        Image image{width, height, std::vector<uint8_t>(4 * width * height)};
        for (int row = y; row < y + h; ++row)
            for (int i = 4 * (row * width + x); i < 4 * (row * width + x + w); ++i) image.pixels[i] = 255;
        return image;
    }
    void save(const std::string& name, const Image& image) { image.savePng(device.folder + name); }
    void saveIpng(const std::string& name, std::initializer_list<int> header) {
        save("inner.png", paint(4, 2, 0, 0, 4, 2));
        std::string bytes;
        for (int number : header)
            for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
        Files::get().write(device.folder + name, bytes + Files::get().getFileContent("inner.png"));
    }
    CombineTextureManager& manager() { return *CombineTextureManager::getInstance(); }
};

TEST_F(CombinerTest, PicturesAreFoundOnTheirPages) {
    save("a.png", paint(20, 10, 5, 2, 10, 4));
    save("clear.png", paint(8, 8, 0, 0, 0, 0));
    save("large.png", paint(65, 4, 0, 0, 65, 4));
    saveIpng("b.ipng", {30, 20, 3, 5});
    saveIpng("wrong.ipng", {30, 20, 27, 5});
    saveIpng("huge.ipng", {100000, 100000, 0, 0});
    save("sheet.png", paint(16, 16, 8, 0, 8, 8));
    Files::get().write(device.folder + "sheet.plist", R"(<plist><dict><key>frames</key><dict>
        <key>star.png</key><dict><key>x</key><real>8</real><key>y</key><real>0</real><key>width</key><real>8</real>
          <key>height</key><real>8</real><key>offsetX</key><real>-1</real><key>originalWidth</key><integer>-10</integer></dict>
        <key>outside.png</key><dict><key>x</key><real>12</real><key>width</key><real>8</real><key>height</key><real>8</real></dict>
      </dict></dict></plist>)");

    std::string told;
    manager().setCombineTexture("shirt", {"gone.png"}, {64, 64}, true, Texture::Format::RGBA8888, "",
                                [&](const std::string& name) { told = name; });
    EXPECT_FALSE(manager().isCombineTextureExist("shirt"));
    EXPECT_EQ(told, "");
    manager().setCombineTexture("shirt", {"a.png", "clear.png", "large.png", "b.ipng", "wrong.ipng", "huge.ipng"},
                                {64, 64}, true, Texture::Format::RGBA4444, "sheet;not ended",
                                [&](const std::string& name) { told = name; });
    EXPECT_EQ(told, "shirt");

    EXPECT_EQ(manager().getCombineTextureRect("shirt", "a.png"), Rect(0, 0, 10, 4));
    EXPECT_EQ(manager().getCombineTextureOriginRect("shirt", "a.png"), Rect(5, 4, 20, 10));
    EXPECT_EQ(manager().getCombineTextureOriginRect("shirt", "clear.png"), Rect(0, 0, 8, 8));
    EXPECT_EQ(manager().getCombineTextureRect("shirt", "clear.png").size, Size(1, 1));
    EXPECT_EQ(manager().getCombineTextureOriginRect("shirt", "b.ipng"), Rect(3, 5, 30, 20));
    auto star = manager().getCombineTextureData("shirt", "star.png");
    EXPECT_EQ(star.rect.size, Size(8, 8));
    EXPECT_EQ(star.offset, Point(-1, 0));
    EXPECT_EQ(star.originalSize, Size(10, 0));
    ASSERT_TRUE(star.texture);
    EXPECT_EQ(star.texture->getFile(), "shirt_1.png");
    for (const char* refused : {"large.png", "wrong.ipng", "huge.ipng", "outside.png"}) {
        EXPECT_EQ(manager().getCombineTextureAtlasIndex("shirt", refused), 0) << refused;
        EXPECT_THAT(device.log, testing::HasSubstr(std::string(refused) + " can't be combined"));
    }

    auto* sprite = Sprite::create();
    sprite->setTexture(star.texture, star.rect);
    sprite->setPosition(100, 100);
    show(sprite);
    EXPECT_EQ(pixel({97, 103}), Color4(255, 255, 255));
    EXPECT_EQ(pixel({103, 97}), Color4(255, 255, 255));

    manager().removeCombineTexture("shirt");
    EXPECT_FALSE(manager().getCombineTexture("shirt", "a.png"));
}
