// Small values that outlive the program.
#include <gmock/gmock.h>

#include "engine/io/Files.h"
#include "engine/io/UserDefaults.h"
#include "tests/fixtures/Screen.h"

class UserDefaultsTest : public Device {
protected:
    UserDefaults& defaults = UserDefaults::get();
    std::string store() const { return device.folder + "UserDefaults.json"; }
};

TEST_F(UserDefaultsTest, KeepsAnyKeyAndValueOverARestart) {
    const std::string odd("a+b/c= <\"'\\>\n\0é", 17);
    defaults.setString(odd, odd);
    defaults.setString("latin", "\xe9");  // bytes that are no UTF-8
    defaults.setInteger("level", -7);
    defaults.setBool("music", true);
    defaults.setString("gone", "x");
    defaults.remove("gone");
    defaults.reload();
    EXPECT_EQ(defaults.getString(odd), odd);
    EXPECT_EQ(defaults.getString("latin"), "\xe9");
    EXPECT_EQ(defaults.getInteger("level"), -7);
    EXPECT_TRUE(defaults.getBool("music"));
    EXPECT_EQ(defaults.getString("gone"), "");
    EXPECT_EQ(defaults.getInteger("gone", 3), 3);
}

TEST_F(UserDefaultsTest, SetsAnUnreadableFileAside) {
    for (const std::string& content : std::vector<std::string>{"{\"a\": \"1\"", "[]", "", std::string(400'000, '[')}) {
        ASSERT_TRUE(Files::get().write(store(), content));
        defaults.reload();
        EXPECT_EQ(defaults.getString("a"), "");
        defaults.setString("a", "2");
        defaults.reload();
        EXPECT_EQ(defaults.getString("a"), "2");
    }
    EXPECT_EQ(Files::get().getFileContent(store() + ".unreadable1"), "{\"a\": \"1\"");
    EXPECT_EQ(Files::get().getFileContent(store() + ".unreadable2"), "[]");
}
