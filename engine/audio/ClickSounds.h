#pragma once

#include <map>
#include <string>

// Which sound a button makes: a file for each key, the key "default" for all others.
class ClickSounds {
public:
    static ClickSounds& get();

    void add(const std::string& key, const std::string& file) { files_[key] = file; }
    std::string soundOf(const std::string& key) const;           // "" when absent
    std::string soundContaining(const std::string& text) const;  // of the first key that contains the text
    bool play(const std::string& file) const;                    // once; answers whether it played
    void playFor(const std::string& text) const;                 // soundContaining(text), else the default
    void setEnabled(bool enabled) { enabled_ = enabled; }
    void clear() { files_.clear(); }

private:
    std::map<std::string, std::string> files_;
    bool enabled_ = true;
};
