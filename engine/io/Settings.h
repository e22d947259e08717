#pragma once

#include <map>
#include <string>

// What an installation decides: addresses, keys, accounts. Read from "settings.conf" in the content, one "name = value"
// a line, "#" begins a comment; set() overrides it for this run. An unset name reads as "".
class Settings {
public:
    static Settings& get();

    const std::string& text(const std::string& name);
    int number(const std::string& name);
    void set(const std::string& name, const std::string& value);
    void reload();  // reads the file anew and forgets what was set
    // Another number after every change, for those who keep what they made of a setting.
    unsigned getVersion() const { return version_; }

private:
    void read();
    std::map<std::string, std::string> values_, overrides_;
    bool read_ = false;
    unsigned version_ = 1;
};
