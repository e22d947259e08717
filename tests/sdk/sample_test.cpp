// The kit's demonstration scene, and the facades without a service behind them.
#include "Classes/sdk/ShareRECManager.h"
#include "Classes/sdk/kit/SampleScene.h"
#include "tests/fixtures/Scripts.h"
#include "tests/fixtures/Stage.h"
#include "tests/sdk/Kit.h"

namespace {

using namespace testing;

class KitSample : public KitOn<Screen> {
protected:
    void SetUp() override {
        KitOn::SetUp();
        SDK::Init("");
        show(SampleScene::scene());
    }
    int logins() const {
        return static_cast<int>(std::ranges::count_if(services.requests(), [](const auto& request) {
            return request.path.starts_with(PublisherServer::kEntrance);
        }));
    }
};

TEST_F(KitSample, EveryButtonActsAndTheStatusFollows) {
    services.serve(PublisherServer::kEntrance, Answer{.body = "rubbish", .bytesPerSecond = 1});
    tap("Login");
    tap("Login");
    waitFor("status:Error: 0");
    EXPECT_EQ(logins(), 1);

    services.serve(PublisherServer::kEntrance, Answer{.body = R"({"result":"guest","uid":5,"access_token":"t"})"});
    tap("In Game Url");  // there is none, and nothing to wait for
    tap("Login");
    waitFor("status:login success");
    tap("Log Event");
    tap("HelpShift FAQ");
    tap("HelpShift support");
    EXPECT_THAT(awaitBodies(PublisherServer::kTracking, 1), ElementsAre(HasSubstr("event=lvl")));
    EXPECT_THAT(bridges.calls, ElementsAre("faq", HasSubstr(R"({"vxAccountID":"5"})")));
    openUrl("sprigalla://logout");
    waitFor("status:logout success");
}

TEST_F(KitSample, HearsNothingOnceItIsGone) {
    show(Scene::create());
    frames();
    openUrl("sprigalla://token?access_token=t");
    playUntil([] { return SDK::IsLoggedin(); });
}

TEST_F(KitSample, FitsEveryScreen) {
    onEveryScreen([&](const std::string&) {
        show(SampleScene::scene());
        expectOnScreen(find("status:not login"));
    });
}

TEST_F(Stage, TheFacadesAnswerTheScriptsAlsoAfterALogout) {
    const char* ask =
        "local sdk = SDKManager:getInstance() return sdk:initSDK(), sdk:logIn(), sdk:checkHadBindPhone(), sdk:isIpv6()";
    EXPECT_EQ(evaluate(ask), "true true false false");
    me().delSingles();
    EXPECT_EQ(evaluate(ask), "true true false false");
    EXPECT_EQ(evaluate("IOSPush:GetInstance():addLocalPushData(Dictionary:create()) return 'done'"), "done");

    ShareRECManager::getInstance()->editLastRecordCallBack(false);
    EXPECT_THAT(device.log, EndsWith("CallBack  cancel = NO\nShareRECManager::open\n"));
    ShareRECManager::destoryInstance();
}

}  // namespace
