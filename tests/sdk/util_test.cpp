#include <gmock/gmock.h>

#include "Classes/sdk/util/GeneralUtil.h"
#include "Classes/sdk/util/Json.h"

namespace {

using namespace testing;
using namespace velthars;
using util::GeneralUtil;

TEST(GeneralUtil, EncodesAndDecodesAddresses) {
    EXPECT_EQ(GeneralUtil::urlencode("a b-c.d_e~!*'()Z9é"), "a%20b%2dc%2ed%5fe~!*'()Z9%c3%a9");
    for (auto [text, decoded] :
         {std::pair("a%2Bb+c", "a+b c"), {"100%", "100%"}, {"a%4", "a%4"}, {"%5z", "P"}, {"%c3%A9", "é"}})
        EXPECT_EQ(GeneralUtil::urldecode(text), decoded);
    EXPECT_THAT(GeneralUtil::parse_query_string("a=1&a=2#c=x%20y&k=v=w&x&y=&q=hello world"),
                ElementsAre(Pair("a", "2"), Pair("c", "x y"), Pair("k", "v=w"), Pair("q", "hello"), Pair("y", "")));
}

TEST(GeneralUtil, KnowsAnAddressAsAWhole) {
    const std::string longPath = "http://a.bc/" + std::string(1'000'000, 'x');
    for (const std::string& url :
         {{"http://a.bc"}, {"HTTPS://www.A-1.example/x_y/z w.html"}, {"http://a.bc9"}, longPath})
        EXPECT_TRUE(GeneralUtil::isUrl(url)) << url.substr(0, 50);
    for (const std::string& url : {{""},
                                   {"ftp://a.bc"},
                                   {" http://a.bc"},
                                   {"http://.bc"},
                                   {"http://a.b"},
                                   {"http://a/b.cd"},
                                   {"http://1.2.3.4"},
                                   {"http://a.bc:80"},
                                   longPath + "?"})
        EXPECT_FALSE(GeneralUtil::isUrl(url)) << url.substr(0, 50);
}

TEST(GeneralUtil, ReshapesTexts) {
    EXPECT_EQ(GeneralUtil::trimmed(" \t a b \n"), "a b");
    EXPECT_EQ(GeneralUtil::trimmed(" \v"), "");
    std::string text = "aaa";
    EXPECT_EQ(GeneralUtil::replaceAll(text, "a", "aa"), "aaaaaa");
    EXPECT_EQ(GeneralUtil::replaceAll(text, "", "b"), "aaaaaa");
    text = "Hello HELLO World";
    EXPECT_EQ(GeneralUtil::replaceAllIgnoreCase(text, "heLLo", "x"), "x x World");
    for (auto [number, roman] :
         {std::pair(0u, ""), {4u, "IV"}, {1994u, "MCMXCIV"}, {3888u, "MMMDCCCLXXXVIII"}, {4449u, "MMMMCDXLIX"}})
        EXPECT_EQ(GeneralUtil::convertArabicNumToRomanNum(number), roman);
}

std::string readAndWritten(const char* json, int precision) {
    Object* object = jsonToObject(json, precision);
    if (auto* dictionary = dynamic_cast<Dictionary*>(object)) return mapToJson(dictionary, 7);
    if (auto* array = dynamic_cast<Array*>(object)) return vectorToJson(array, 7);
    return object ? "plain" : "null";
}

TEST(KitJson, KeepsWhatTheEngineHasAFormFor) {
    struct {
        const char* json;
        int precision;
        const char* result;
    } cases[] = {
        {R"([1, 2.5, "a\"", true, null])", 2, R"([1,2.5000000,"a\"",true])"},
        {R"({"big":3000000000})", 2, "{}"},
        {R"({"b":1,"a":"x\u0000y","b":2,"b":null})", 2, R"({"b":2,"a":"x"})"},
        {R"([1.2345678,[1.2345678,{"c":1.2345678}]])", 4, R"([1.2345678,[1.2346000,{"c":1.2300000}]])"},
        {"[[2.7]]", 0, "[[3]]"},
        {R"("text")", 2, "plain"},
        {"{} x", 2, "plain"},
        {nullptr, 2, "plain"},
    };
    for (auto [json, precision, result] : cases) EXPECT_EQ(readAndWritten(json, precision), result);
    EXPECT_EQ(JsonToMap("[1]", 2)->count(), 0);
    EXPECT_EQ(JsonToVec("[1]", 2)->count(), 1);
    EXPECT_EQ(mapToJson(nullptr, 2) + vectorToJson(nullptr, 2), "{}[]");
    EXPECT_EQ(vectorToJson(Array::create({Double::create(3.14159), make<Object>(), Float::create(2)}), 2),
              "[3.14,2.00]");
    drainReleasePool();
}

TEST(KitJson, NoDepthOverflowsTheStack) {
    constexpr int kDepth = 500'000;
    std::string json = R"({"deep":)" + std::string(kDepth, '[') + std::string(kDepth, ']') + R"(,"a":"b"})";
    EXPECT_EQ(textOf(JsonToMap(json.c_str(), 2), "a"), "b");

    auto* ring = Array::create();
    ring->add(ring);
    EXPECT_THAT(vectorToJson(ring, 2), StartsWith("[[["));
    ring->removeAll();
    drainReleasePool();
}

}  // namespace
