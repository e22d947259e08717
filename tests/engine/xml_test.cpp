// Tables, property lists and documents read as events.
#include "engine/io/Xml.h"

#include <gmock/gmock.h>

#include "engine/base/Values.h"
#include "engine/io/Files.h"
#include "engine/io/PropertyList.h"
#include "tests/fixtures/Screen.h"

using testing::ElementsAre;
using testing::HasSubstr;

class XmlTest : public Device {
protected:
    std::string save(const std::string& content) {
        EXPECT_TRUE(Files::get().write(device.folder + "test.xml", content));
        return device.folder + "test.xml";
    }
};

TEST_F(XmlTest, ReadsRowsByPositionNameAndAttribute) {
    XmlTable table(
        save("\xEF\xBB\xBF<?xml version='1.0'?><!-- levels --><levels>"
             "<row id='1' exp=' 20 '/>text<!-- x --><row id='2' exp='1.5' name='&lt;&#x4E00;&gt;'>a &amp; b</row>"
             "<other/></levels>"));
    XmlRow root = table.root();
    EXPECT_EQ(root.name(), "levels");
    EXPECT_EQ(root.child(1).number("id"), 2);
    EXPECT_EQ(root.child(0).number("exp"), 20);
    EXPECT_FLOAT_EQ(root.child(1).real("exp"), 1.5f);
    EXPECT_STREQ(root.child(1).text("name"), "<一>");
    EXPECT_STREQ(root.child("row").text("id"), "1");
    EXPECT_STREQ(root.child(1).content(), "a & b");
    EXPECT_TRUE(root.child("other"));
    std::vector<std::string> names;
    for (XmlRow row : root) names.emplace_back(row.name());
    EXPECT_THAT(names, ElementsAre("row", "row", "other"));

    XmlRow none = root.child(7).child("x").child(-1);
    EXPECT_FALSE(none);
    EXPECT_FALSE(none.has("id"));
    EXPECT_EQ(none.number("id"), 0);
    EXPECT_STREQ(none.text("id"), "");
    for (XmlRow row : none) ADD_FAILURE() << row.name();
}

TEST_F(XmlTest, ABrokenOrMissingTableIsEmptyAndLogged) {
    EXPECT_FALSE(XmlTable("missing.xml").root());
    EXPECT_THAT(device.log, HasSubstr("missing.xml is missing"));
    EXPECT_FALSE(XmlTable(save("<a><b></a>")).root());
    EXPECT_THAT(device.log, HasSubstr("test.xml can't be read"));
    EXPECT_FALSE(XmlTable(save("")).root());
}

TEST_F(XmlTest, ReportsEventsWithWholeTexts) {
    struct Recorder : XmlHandler {
        void startElement(void*, const char* name, const char** attributes) override {
            events += std::string("<") + name;
            for (; attributes && *attributes; attributes += 2)
                events += std::string(" ") + attributes[0] + "=" + attributes[1];
            events += ">";
        }
        void endElement(void*, const char* name) override { events += std::string("</") + name + ">"; }
        void textHandler(void* context, const char* text, int length) override {
            events += "[" + std::string(text, length) + "]";
            ++*static_cast<int*>(context);
        }
        std::string events;
    } recorder;
    int texts = 0;
    EXPECT_TRUE(parseXml("<a x='1' y='&quot;'>one &lt;two&gt;<![CDATA[ & three]]><b/>four<!-- c --> five</a>", recorder,
                         &texts));
    EXPECT_EQ(recorder.events, "<a x=1 y=\">[one <two> & three]<b></b>[four five]</a>");
    EXPECT_EQ(texts, 2);
    recorder.events.clear();
    EXPECT_FALSE(parseXml("<a><b></a>", recorder, &texts));
    EXPECT_FALSE(parseXmlFile("missing.xml", recorder, &texts));
    EXPECT_EQ(recorder.events, "");
}

TEST_F(XmlTest, ReadsPropertyLists) {
    auto* list = readPropertyList(save(R"(<?xml version="1.0"?><!DOCTYPE plist PUBLIC "-//X//DTD PLIST 1.0//EN" "x">
        <plist version="1.0"><dict>
            <key>frames</key><dict><key>b.png</key><string>{{1,2},{3,4}}</string><key>a.png</key><dict/></dict>
            <key>sizes</key><array><integer>3</integer><real>1.5</real></array>
            <key>rotated</key><false/><key>on</key><true/><key>empty</key><string></string>
        </dict></plist>)"));
    ASSERT_TRUE(list);
    auto* frames = list->get<Dictionary>("frames");
    ASSERT_TRUE(frames);
    EXPECT_THAT(frames->keys(), ElementsAre("b.png", "a.png"));
    EXPECT_EQ(frames->get<String>("b.png")->value, "{{1,2},{3,4}}");
    auto* sizes = list->get<Array>("sizes");
    EXPECT_EQ(sizes->at<String>(0)->intValue(), 3);
    EXPECT_EQ(sizes->at<String>(1)->doubleValue(), 1.5);
    EXPECT_FALSE(list->get<String>("rotated")->boolValue());
    EXPECT_TRUE(list->get<String>("on")->boolValue());
    EXPECT_EQ(list->get<String>("empty")->value, "");
    EXPECT_FALSE(readPropertyList(save("<plist><array/></plist>")));
    EXPECT_FALSE(readPropertyList("missing.plist"));
}
