#include "engine/audio/ClickSounds.h"

#include "engine/audio/Audio.h"
#include "engine/scene/Director.h"

ClickSounds& ClickSounds::get() {
    static ClickSounds sounds;
    return sounds;
}

std::string ClickSounds::soundOf(const std::string& key) const {
    auto found = files_.find(key);
    return found == files_.end() ? "" : found->second;
}

std::string ClickSounds::soundContaining(const std::string& text) const {
    if (text.empty()) return "";
    for (const auto& [key, file] : files_)
        if (key.find(text) != std::string::npos) return file;
    return "";
}

bool ClickSounds::play(const std::string& file) const {
    auto* engine = director().getAudioEngine();
    return enabled_ && !file.empty() && engine && engine->playEffect(file) != Audio::kInvalid;
}

void ClickSounds::playFor(const std::string& text) const {
    if (!play(soundContaining(text))) play(soundOf("default"));
}
