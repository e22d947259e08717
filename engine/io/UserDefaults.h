#pragma once

#include <map>
#include <string>

// Small values that outlive the program. Keys may hold any text. Every write reaches the disk before it returns; a file
// that cannot be read is set aside, never overwritten.
class UserDefaults {
public:
    static UserDefaults& get();

    std::string getString(const std::string& key, const std::string& fallback = {}) const;
    int getInteger(const std::string& key, int fallback = 0) const;
    bool getBool(const std::string& key, bool fallback = false) const;
    void setString(const std::string& key, const std::string& value);
    void setInteger(const std::string& key, int value) { setString(key, std::to_string(value)); }
    void setBool(const std::string& key, bool value) { setString(key, value ? "true" : "false"); }
    void remove(const std::string& key);

    void reload();  // reads the file again, as a new start would

private:
    UserDefaults() { reload(); }
    void save();

    std::map<std::string, std::string> values_;
    bool saved_ = true;
};
