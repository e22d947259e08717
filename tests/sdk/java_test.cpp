// The kit as an app uses it: through the library's exports, from a real virtual machine.
#include <dlfcn.h>

#include "Classes/sdk/util/DeviceUtil.h"
#include "Classes/sdk/util/GeneralUtil.h"
#include "engine/io/UserDefaults.h"
#include "engine/jni/Jni.h"
#include "tests/fixtures/JavaMachine.h"
#include "tests/sdk/Kit.h"

namespace {

using namespace testing;
using velthars::CCWebView;

constexpr const char* kTab = "com/velthars/utils/ExWebView";
constexpr const char* kView = "com/velthars/utils/WebView";

template <class... Args>
void helper(const char* method, const Args&... args) {
    jni::callStaticVoid("com/vondrel/sprigalla/channel/VeltharSdkHelper", method, args...);
}

bool loads(const char* page, const std::string& url) {
    return std::get<bool>(jni::callStatic(page, "nativeShouldStartLoading", {url}, false));
}

class KitDeathTest : public KitOn<Screen> {
protected:
    std::string awaitCalls() {
        std::string calls;
        playUntil([&] { return !(calls = takeJavaCalls()).empty(); });
        return calls;
    }
    std::string loginWith(const std::string& answer) {
        services.serve(PublisherServer::kEntrance, Answer{.body = answer});
        helper("nativeLogin", "en-us");
        return awaitCalls();
    }
    std::string openLoginPage() {
        return loginWith(R"({"result":"empty","action":"redirect","target":"https://a/in"})");
    }
};

TEST_F(KitDeathTest, LogsInAndOutOnThePublishersPages) {
    withJava([&](JNIEnv*) {
        helper("callWithNulls");
        EXPECT_THAT(device.log, Not(HasSubstr("VQSDK: init")));
        helper("nativeInitSdk", "");
        EXPECT_EQ(openLoginPage(), "openTab(https://a/in)");
        EXPECT_THAT(services.requests(),
                    Contains(Field(&HttpServer::Request::path,
                                   "/v1/demokey/entrance?lang=en%2dus&access_token=&u=ad%2d1&d=android%2dPhone%209"
                                   "&o=13&pf=gp&v=1%2e2")));

        EXPECT_TRUE(loads(kTab, "https://a/form?back=sprigalla://token?access_token=forged"));
        EXPECT_FALSE(loads(kTab, "sprigalla://token?access_token=secret&uid=42&ingameurl=https://a/me%3Fsecret"));
        EXPECT_EQ(takeJavaCalls(), "") << "not while the tab is asking";
        EXPECT_EQ(awaitCalls(), "closeTab() onWebViewClosed() onLoginSuccess(42,secret)");

        helper("nativeLogout");
        EXPECT_EQ(takeJavaCalls(), "openTab(https://a/me?secret)");
        EXPECT_TRUE(SDK::IsLoggedin());
        EXPECT_FALSE(loads(kTab, "sprigalla://logout"));
        EXPECT_EQ(awaitCalls(), "closeTab() onWebViewClosed() onLogoutSuccess()");
        helper("nativeOpenInGameUrl");
        EXPECT_EQ(takeJavaCalls(), "");

        // The phone has ended the game while its browser was in front.
        openLoginPage();
        SDK::End();
        UserDefaults::get().reload();
        helper("nativeInitSdk", "");
        takeJavaCalls();
        jni::callStaticVoid(kTab, "nativeOnCustomUrlScheme", "sprigalla://token#access_token=secret2");
        EXPECT_EQ(awaitCalls(), "onLoginSuccess(0,secret2)");
        EXPECT_THAT(device.log, Not(HasSubstr("secret")));
    });
}

TEST_F(KitDeathTest, APageEndsInEveryWay) {
    withJava([&](JNIEnv*) {
        helper("nativeInitSdk", "");
        EXPECT_FALSE(loads(kTab, "https://a")) << "no tab";
        for (const char* native : {"nativeOnCloseView", "nativeOnFailLoading"}) {
            openLoginPage();
            jni::callStaticVoid(kTab, native);
            jni::callStaticVoid(kTab, native);
            EXPECT_EQ(takeJavaCalls(), "closeTab() onWebViewClosed()") << native;
            play(0.2f);
            jni::callStaticVoid(kTab, "nativeOnCustomUrlScheme", "sprigalla://token?access_token=late");
            EXPECT_EQ(SDK::GetAccessToken(), "") << "nobody waits for it any more";
        }
        openLoginPage();
        loads(kTab, "sprigalla://token?uid=1");
        EXPECT_EQ(awaitCalls(), "closeTab() onWebViewClosed() onRecvError(1)");
        EXPECT_EQ(loginWith(R"({"result":"empty","action":"redirect","target":"nowhere"})"),
                  "closeTab() onRecvError(0)");

        // A guest without a token waits for its page, which takes the place of the one before.
        openLoginPage();
        EXPECT_EQ(loginWith(R"({"result":"guest","action":"redirect","target":"https://a/guest","uid":3})"),
                  "closeTab() openTab(https://a/guest)");
        frames(2);
        EXPECT_FALSE(SDK::IsLoggedin());
        ASSERT_TRUE(velthars::ExWebView::getInstance());
        EXPECT_TRUE(velthars::ExWebView::getInstance()->checkExWebviewAvailable());
        loads(kTab, "sprigalla://close");
        EXPECT_EQ(awaitCalls(), "closeTab() onWebViewClosed()");
    });
}

TEST_F(KitDeathTest, TheAppsNewsReachTheServices) {
    withJava([&](JNIEnv*) {
        helper("nativeInitSdk", writeConfig(R"({"vqAndroidAppId":"9","vqAppKey":"demokey","adjustAppToken":"adj",
            "iosAppId":"i","appsFlyerDevKey":"dev","partytrackAndroidAppId":"12ab","partytrackAndroidAppKey":"k"})"));
        EXPECT_EQ(takeJavaCalls(), "AppsFlyer.init(dev) PartyTrack.init(12,k)");
        helper("nativeLogin", "en-us");
        EXPECT_EQ(awaitCalls(), "onLoginSuccess(7,demotoken)");
        awaitBodies(PublisherServer::kCrossSell, 1);

        helper("nativeBackgroundEvent");
        for (int i = 0; i < 300; ++i) director().runFrame(0.5f);
        services.serve(PublisherServer::kCrossSell,
                       Answer{.body = R"({"status":1,"name":"n","message":"m","url":"u","deeplink":"d"})"});
        helper("nativeForegroundEvent");
        SDK::ShowXSell();  // before the first has its answer: one prompt all the same
        EXPECT_EQ(awaitCalls(), "showXSell(n,m,u,d)");
        helper("nativeLogFtue", 2);
        helper("nativeLogUserLevel", 12);
        helper("nativeLogTutorialComplete");
        helper("nativeLogFacebookId", "f1");
        EXPECT_EQ(takeJavaCalls(), "AppsFlyer.level(12)");
        EXPECT_THAT(awaitBodies(PublisherServer::kTracking, 6),
                    ElementsAre(HasSubstr("event=heartbeat"),
                                MatchesRegex("app_version=1.2&appid=9&d=android-Phone%209&event=access&gudid=7&"
                                             "t=android&ts=[0-9]+&udid=udid1&v=1&vid=udid1&"),
                                HasSubstr("step=2&"), HasSubstr("typ=level_user&udid=udid1&v=1&val=12&"),
                                HasSubstr("tc=c&"), HasSubstr("event=fbconnect&fbid=f1&")));
        EXPECT_THAT(awaitBodies(PublisherServer::kBadgeReset, 2), Each(Eq("appid=9&gudid=ad-1&")));

        helper("nativeHelpShiftFaq");
        helper("nativeHelpShiftContactSupport");
        SDK::LogAdjustEvent("e1");
        EXPECT_THAT(bridges.calls,
                    ElementsAre("start adj production:1 suppress:1 level:7", "faq",
                                R"(conversation {"hs-custom-metadata":{"vxAccountID":"7"}})", "track e1"));

        SDK::End();
        helper("nativeInitSdk",
               writeConfig(R"({"iosAppId":"i","partytrackAndroidAppId":12,"partytrackAndroidAppKey":"k"})"));
        EXPECT_EQ(takeJavaCalls(), "") << "a service needs all of its values, as texts";
    });
}

TEST_F(KitDeathTest, AnEmbeddedViewAndTheDeviceAreJavas) {
    withJava([&](JNIEnv*) {
        ::Ref view = CCWebView::create();
        std::string heard;
        auto note = [&](const char* what) {
            return [&heard, what](CCWebView*, const std::string& url) { heard += what + url; };
        };
        view->setOnSchemeCallback(note(" scheme "), "abc");
        view->setOnDidFinishLoading(note(" finished "));
        view->loadUrl("u");
        view->evaluateJS("js");
        view->setVisibility(true);
        view->setRect(1, 2, 3, 4);
        view->clearCache();
        view->destroy();
        view->destroy();
        EXPECT_EQ(takeJavaCalls(),
                  "setScheme(abc) loadURL(u) evaluateJS(js) setVisibility(true) setMargins(1,2,3,4) "
                  "clearCache() destroyview()");
        EXPECT_TRUE(loads(kView, "u"));
        frames();
        view->setOnDidFailLoading([&](CCWebView* sender, const std::string& url) {
            view = nullptr;
            sender->loadUrl(url);  // it still lives
            heard += " failed " + url;
        });
        jni::callStaticVoid(kView, "nativeCalledFromScheme", "1");
        jni::callStaticVoid(kView, "nativeDidFinishLoading", "2");
        jni::callStaticVoid(kView, "nativeDidFailLoading", "3");
        EXPECT_EQ(heard, " scheme 1 finished 2 failed 3");
        EXPECT_FALSE(loads(kView, "u"));

        using velthars::util::GeneralUtil;
        auto* phone = velthars::util::DeviceUtil::getInstance();
        phone->vibrate();
        EXPECT_EQ(takeJavaCalls(), "doVibrate()");
        EXPECT_EQ(phone->getDeviceType(), "android-phone");
        EXPECT_EQ(phone->getDeviceManufacturer(), "");
        EXPECT_EQ(phone->getTimeZoneOffset(), -3600);
        EXPECT_EQ(GeneralUtil::getAppBuildNumber(), "34");
        EXPECT_EQ(GeneralUtil::getDebugADID(), "ad-1" + std::to_string(device.seconds()));
        for (const char* none : {"", "00000000-0000-0000-0000-000000000000"}) {
            jni::callStaticVoid("com/velthars/utils/DeviceUtil", "setADID", none);
            EXPECT_EQ(phone->getGUDID(), "udid1");
        }
    });
}

TEST(Exports, TheLibraryHasEveryNativeOfTheKit) {
    auto expect = [](const std::string& javaClass, std::initializer_list<const char*> natives) {
        for (const char* native : natives)
            EXPECT_TRUE(dlsym(RTLD_DEFAULT, ("Java_" + javaClass + "_native" + native).c_str())) << native;
    };
    expect("com_vondrel_sprigalla_channel_VeltharSdkHelper",
           {"InitSdk", "Login", "Logout", "OpenInGameUrl", "ForegroundEvent", "BackgroundEvent", "LogFtue",
            "LogUserLevel", "LogTutorialComplete", "LogFacebookId", "HelpShiftFaq", "HelpShiftContactSupport"});
    expect("com_velthars_utils_ExWebView", {"ShouldStartLoading", "OnCustomUrlScheme", "OnFailLoading", "OnCloseView"});
    expect("com_velthars_utils_WebView",
           {"ShouldStartLoading", "CalledFromScheme", "DidFailLoading", "DidFinishLoading"});
}

}  // namespace
