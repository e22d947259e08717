#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/audio/Audio.h"

// Plays nothing and remembers all that should have been heard. A sound ends when the test says so.
class SoundRecorder : public Audio::Output {
public:
    struct Sound {
        int id;
        std::string path;
        bool loop;
        float volume;
        bool paused = false;
        bool playing = true;
    };
    std::vector<Sound> sounds;  // in the order of their starts

    bool hasPlayed(const std::string& path) const { return std::ranges::count(sounds, path, &Sound::path) > 0; }
    void end(int id) {
        with(id, [](Sound& sound) { sound.playing = false; });
    }

    bool start(int id, const std::string& path, bool loop, float volume) override {
        sounds.push_back({id, path, loop, volume});
        return true;
    }
    void stop(int id) override { end(id); }
    void pause(int id) override {
        with(id, [](Sound& sound) { sound.paused = true; });
    }
    void resume(int id) override {
        with(id, [](Sound& sound) { sound.paused = false; });
    }
    void setVolume(int id, float volume) override {
        with(id, [=](Sound& sound) { sound.volume = volume; });
    }
    void setLoop(int id, bool loop) override {
        with(id, [=](Sound& sound) { sound.loop = loop; });
    }
    bool hasEnded(int id) override {
        auto found = std::ranges::find(sounds, id, &Sound::id);
        return found == sounds.end() || !found->playing;
    }

private:
    template <class Action>
    void with(int id, Action action) {
        for (auto& sound : sounds)
            if (sound.id == id) action(sound);
    }
};
