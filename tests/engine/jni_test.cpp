// The door to Java, against a real virtual machine, and without one.
#include "engine/jni/Jni.h"

#include <gmock/gmock.h>

#include <thread>

#include "Classes/app/BuglyLuaAgent.h"
#include "engine/base/Utf16.h"
#include "engine/script/ScriptEngine.h"
#include "tests/fixtures/JavaMachine.h"

namespace {

void callJava(JNIEnv* env) {
    const std::string text("\xF0\x9F\x98\x80 图 \0 é", 14);
    EXPECT_EQ(jni::callStaticString("java/lang/System", "setProperty", "test", text), "");
    EXPECT_EQ(jni::callStaticString("java/lang/System", "getProperty", "test"), text);
    jni::callStaticVoid("java/lang/System", "gc");
    EXPECT_EQ(std::get<int>(jni::callStatic("java/lang/Integer", "parseInt", {"-7"}, 0)), -7);
    EXPECT_EQ(std::get<int>(jni::callStatic("java/lang/Math", "max", {3, 5}, 0)), 5);
    EXPECT_TRUE(std::get<bool>(jni::callStatic("java/lang/Boolean", "parseBoolean", {"true"}, false)));
    EXPECT_TRUE(jni::hasMethod("java/lang/System", "gc", "()V"));
    EXPECT_FALSE(jni::hasMethod("java/lang/System", "gc", "()I"));
    EXPECT_FALSE(env->ExceptionCheck()) << "it would be thrown at whoever called us from Java";
    EXPECT_FALSE(jni::hasMethod("missing/Class", "gc", "()V"));

    // What fails in Java ends there and is told of, and the next call works.
    testing::internal::CaptureStderr();
    EXPECT_EQ(std::get<int>(jni::callStatic("java/lang/Integer", "parseInt", {"x"}, 0)), 0);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("NumberFormatException"));
    EXPECT_EQ(jni::callStaticString("missing/Class", "x"), "");
    EXPECT_EQ(jni::callStaticString("java/lang/System", "missing"), "");
    EXPECT_FALSE(jni::Object::create("missing/Class"));
    EXPECT_FALSE(jni::Object::create("java/lang/Number")) << "abstract";
    EXPECT_FALSE(jni::Object::getInstance("java/lang/System"));

    auto list = jni::Object::create("java/util/ArrayList");
    ASSERT_TRUE(list);
    EXPECT_EQ(list.call<int>("size"), 0);
    EXPECT_TRUE(list.call<bool>("isEmpty"));
    EXPECT_TRUE(list.tryCall("clear"));
    EXPECT_FALSE(list.tryCall("missing"));
    std::thread([list] { EXPECT_EQ(list.call<std::string>("toString"), "[]"); }).join();
}

// The crash reporter hears of a script's error, and asks what the scripts were doing.
void reportCrash(JNIEnv*) {
    BuglyLuaAgent::registerLuaExceptionHandler(ScriptEngine::get());
    ScriptEngine::get().runString("error('broken')");
    EXPECT_THAT(takeJavaCalls(), testing::HasSubstr("postLuaException([string \"error('broken')\"]:1: broken"));

    auto ask = [](const char* method) {
        return jni::callStaticString("com/vondrel/game/crash/GameCrashReport", method);
    };
    EXPECT_THAT(ask("report"), testing::HasSubstr("stack traceback"));
    EXPECT_EQ(ask("reportFromAfar"), "");
}

}  // namespace

TEST(JniDeathTest, CallsARealMachine) { withJava(callJava); }
TEST(JniDeathTest, TheCrashReporterSeesTheScripts) { withJava(reportCrash); }

TEST(Jni, WithoutAMachineEverythingIsMissing) {
    EXPECT_FALSE(jni::hasMethod("java/lang/System", "gc", "()V"));
    EXPECT_EQ(jni::callStaticString("java/lang/System", "getProperty", "test"), "");
    auto object = jni::Object::create("java/util/ArrayList");
    EXPECT_FALSE(object);
    EXPECT_EQ(object.call<int>("size"), 0);
}

TEST(Utf16, ReplacesWhatIsNoText) {
    for (auto [bytes, units] : std::initializer_list<std::pair<std::string, std::u16string>>{
             {"", u""},
             {"a é 图 \xF0\x9F\x98\x80", u"a é 图 \U0001F600"},
             {"\xC0\x80", u"\uFFFD\uFFFD"},
             {"\xE5\x9B", u"\uFFFD"},
             {"\xED\xA0\x80x", u"\uFFFDx"},
             {"\xF4\x90\x80\x80", u"\uFFFD"},
             {"\x80\xFF", u"\uFFFD\uFFFD"},
         })
        EXPECT_EQ(toUtf16(bytes), units) << testing::PrintToString(bytes);
    EXPECT_EQ(toUtf8(u"a é 图 \U0001F600"), "a é 图 \xF0\x9F\x98\x80");
    EXPECT_EQ(toUtf8(std::u16string{0xD800, u'a', 0xDC00}), "\uFFFDa\uFFFD");
}
