#pragma once

#include <string>
#include <string_view>

// The bytes in the settings' own alphabet, so that a stored file shows no plain keys and values. This hides, it does
// not protect.
std::string SaveData(std::string_view bytes);
std::string ParseData(std::string_view encoded);  // up to the first character that the alphabet's forms don't have

// The player's identity and options, kept on the device. Every write reaches the disk at once. A missing key reads as 0
// and "".
//
//   "account"        the player's user id           "SystemSetting_Music"    background music on
//   "userSex"        0 boy, 1 girl                  "SystemSetting_Voice"    sound effects on
//   "userNick"       the player's name              "SystemSetting_Dubbing"  voices on
//   "userHouseKeeperNick"                           "SystemSetting_Shield"   other players hidden in rooms
class StoredSettings {
public:
    static int getIntegerForKey(std::string_view key);
    static std::string getCCStringForKey(std::string_view key);
    static void setIntegerForKey(std::string_view key, int value);
    static void setCCStringForKey(std::string_view key, std::string_view value);
};
