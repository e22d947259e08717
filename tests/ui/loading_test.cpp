// The loading screen, with real pictures.
#include <gmock/gmock.h>

#include "Classes/ui/LoadingLayer.h"
#include "engine/draw/Label.h"
#include "engine/draw/Texture.h"
#include "engine/io/Settings.h"
#include "engine/ui/Menu.h"
#include "tests/fixtures/Player.h"

using testing::HasSubstr;

namespace {

class Loading : public PlayerOn<Screen> {
protected:
    void SetUp() override {
        PlayerOn::SetUp();
        Settings::get().set("pictures.plates", "");  // what is missing is missing
        Files::get().addSearchPath(device.folder);
        for (const char* name : {"sheet.pvr.ccz", "second.pvr.ccz", "a.png", "b.png"}) {
            Image picture{8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)};
            picture.savePng(device.folder + name);
        }
        Files::get().write(device.folder + "sheet.plist", R"(<plist version="1.0"><dict><key>frames</key><dict>
            <key>part.png</key><dict><key>frame</key><string>{{0,0},{4,4}}</string></dict></dict></dict></plist>)");
        show(Node::create());
    }

    static LoadingLayer* layer() { return sceneChild<LoadingLayer>(LoadingLayer::kTag); }
    static std::string percent() { return child<Label>(layer(), {1, 2})->getString(); }

    int finished = 0;
};

}  // namespace

TEST_F(Loading, BringsSheetsAndPicturesThenGoes) {
    me().addSourceLoadingLayer([this] { ++finished; }, {"sheet", "sheet"}, {"a", "missing", "b", "a"}, 100, "Soon");
    ASSERT_TRUE(layer());
    playUntil([this] { return finished == 1; });
    savePicture("loading");
    EXPECT_TRUE(FrameCache::get().get("part.png"));
    EXPECT_TRUE(TextureCache::get().get("a.png") && TextureCache::get().get("b.png"));
    EXPECT_THAT(device.log, HasSubstr("没有找到missing"));
    playUntil([] { return !layer(); });
    EXPECT_EQ(finished, 1);
}

TEST_F(Loading, WaitsForTheRestOfItsBar) {
    me().addSourceLoadingLayer([this] { ++finished; }, {"sheet.pvr.ccz", "second", "third."}, {"a", "b"}, 60, "");
    playUntil([this] { return finished == 1; });
    play(1);
    ASSERT_TRUE(layer());
    EXPECT_EQ(percent(), "60%");
    me().addSourceLoadingLayerAfterPercent(0.5f, "Nearly");
    play(1);
    EXPECT_EQ(percent(), "80%");
    me().addSourceLoadingLayerAfterPercent(1, "Now");
    play(1);
    EXPECT_FALSE(layer());
    EXPECT_EQ(finished, 1);
}

TEST_F(Loading, AnEarlyAnswerSkipsNothing) {
    me().addSourceLoadingLayer([this] { ++finished; }, {}, {"a"}, 60, "");
    me().addSourceLoadingLayerAfterPercent(1, "");
    playUntil([] { return !layer(); });
    EXPECT_EQ(finished, 1);
    EXPECT_TRUE(TextureCache::get().get("a.png"));
}

TEST_F(Loading, NothingBelowCanBeTouched) {
    int taps = 0;
    auto* button = MenuItem::create([&taps](Node*) { ++taps; });
    button->setContentSize({200, 200});
    button->setPosition(320, 568);
    show(Menu::create({button}));
    tap(button);
    EXPECT_EQ(taps, 1);
    me().addSourceLoadingLayer(nullptr, {}, {}, 50, "");
    frames(2);
    tap(button);
    EXPECT_EQ(taps, 1);
}
