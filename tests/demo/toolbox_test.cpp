#include "demo/server/UpdateServer.h"
#include "engine/draw/Label.h"
#include "engine/io/Settings.h"
#include "engine/script/ScriptEngine.h"
#include "engine/ui/Menu.h"
#include "tests/fixtures/Stage.h"

// The demo's page of what scripts reach besides the screen, played as a person would.
TEST_F(Stage, TheToolboxAnswersOnEveryRow) {
    UpdateServer updates;
    updates.offer("1.0.1", "news.zpk",
                  HttpServer::Answer{.body = std::string(300'000, 'n'), .bytesPerSecond = 600'000});
    Settings::get().set("update.address", updates.getAddress());
    ASSERT_TRUE(ScriptEngine::get().runString("require('scene.Toolbox').show()")) << device.log;
    frames(2);
    auto answer = [](int row) { return sceneChild<Label>(row)->getString(); };
    auto press = [this](int row) { tap(sceneChild<Menu>(100)->getChildren()[row - 1]); };

    press(1);
    EXPECT_EQ(answer(1), "等级表有10行");
    press(2);
    EXPECT_EQ(answer(2), "300 = 08 AC 02 = 300");
    press(3);
    playUntil([&] { return answer(3) == "内容版本1.0.1"; });
    press(4);
    press(4);
    EXPECT_EQ(answer(4), "已停止");
    press(4);
    playUntil([&] { return answer(4) == "下载完成"; });
    press(5);
    playUntil([&] { return answer(5) == "动作事件：demo"; });
    for (auto [name, width, height] : {std::tuple("9-16", 640, 1136), {"3-4", 768, 1024}, {"tall", 540, 1170}}) {
        view().resize(width, height);
        ASSERT_TRUE(ScriptEngine::get().runString("require('scene.Toolbox').show()"));
        frames(2);
        savePicture(std::string("toolbox-") + name);
    }
    press(6);
    frames(2);
    EXPECT_FALSE(sceneChild<Menu>(100));
}
