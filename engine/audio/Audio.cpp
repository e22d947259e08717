#include "engine/audio/Audio.h"

#include <map>
#include <vector>

#include "engine/base/Format.h"
#include "engine/io/Files.h"

namespace {

struct Sound {
    std::string path;
    float volume = 1;
    bool paused = false;
    Method<int, std::string> finished;
};

class Silence : public Audio::Output {
public:
    bool start(int id, const std::string&, bool loop, float) override {
        if (loop) looping_[id] = true;
        return true;
    }
    void stop(int id) override { looping_.erase(id); }
    void pause(int) override {}
    void resume(int) override {}
    void setVolume(int, float) override {}
    void setLoop(int id, bool loop) override { looping_[id] = loop; }
    bool hasEnded(int id) override { return !looping_[id]; }

private:
    std::map<int, bool> looping_;
};

}  // namespace

struct Audio::Sounds {
    std::map<int, Sound> playing;
    int lastId = 0;
    bool needsCheck = false;
    std::unique_ptr<Output> output = std::make_unique<Silence>();

    Sound* find(int id) {
        auto found = playing.find(id);
        return found == playing.end() ? nullptr : &found->second;
    }
};

Audio::Audio() : sounds_(std::make_unique<Sounds>()) {}
Audio::~Audio() = default;

Audio& Audio::get() {
    static Audio audio;
    return audio;
}

void Audio::setOutput(std::unique_ptr<Output> output) {
    stopAll();
    sounds_->output = output ? std::move(output) : std::make_unique<Silence>();
}

int Audio::play(const std::string& path, bool loop, float volume) {
    if (!Files::get().exists(path)) {
        logLine("no sound %s", path);
        return kInvalid;
    }
    int id = ++sounds_->lastId;
    if (!sounds_->output->start(id, path, loop, volume)) return kInvalid;
    sounds_->playing[id] = {path, volume, false, {}};
    return id;
}

void Audio::preload(const std::string& path) {
    if (Files::get().exists(path)) sounds_->output->preload(path);
}

void Audio::stop(int id) {
    if (sounds_->playing.erase(id)) sounds_->output->stop(id);
}

void Audio::stopAll() {
    while (!sounds_->playing.empty()) stop(sounds_->playing.begin()->first);
}

void Audio::pause(int id) {
    auto* sound = sounds_->find(id);
    if (!sound || sound->paused) return;
    sound->paused = true;
    sounds_->output->pause(id);
}

void Audio::pauseAll() {
    for (const auto& entry : sounds_->playing) pause(entry.first);
}

void Audio::resume(int id) {
    auto* sound = sounds_->find(id);
    if (!sound || !sound->paused) return;
    sound->paused = false;
    sounds_->output->resume(id);
}

void Audio::resumeAll() {
    for (const auto& entry : sounds_->playing) resume(entry.first);
}

void Audio::setVolume(int id, float volume) {
    auto* sound = sounds_->find(id);
    if (!sound) return;
    sound->volume = volume;
    sounds_->output->setVolume(id, volume);
}

float Audio::getVolume(int id) const {
    auto* sound = sounds_->find(id);
    return sound ? sound->volume : 0;
}

void Audio::setLoop(int id, bool loop) {
    if (sounds_->find(id)) sounds_->output->setLoop(id, loop);
}

Audio::State Audio::getState(int id) const {
    auto* sound = sounds_->find(id);
    return !sound ? State::Error : sound->paused ? State::Paused : State::Playing;
}

void Audio::setFinishCallback(int id, const Method<int, std::string>& callback) {
    if (auto* sound = sounds_->find(id)) sound->finished = callback;
}

void Audio::setNeedCheck(bool needed) { sounds_->needsCheck = needed; }

void Audio::update() {
    std::vector<int> ended;
    for (const auto& [id, sound] : sounds_->playing)
        if (!sound.paused && sounds_->output->hasEnded(id)) ended.push_back(id);
    for (int id : ended) {
        auto sound = sounds_->playing.extract(id);  // a callback may have stopped it
        if (sound) sound.mapped().finished(id, sound.mapped().path);
    }
}

AudioEngineEx* AudioEngineEx::sharedEngine() {
    static Ref<AudioEngineEx> engine = make<AudioEngineEx>();
    return engine;
}

int AudioEngineEx::playEffect(const std::string& path, bool loop, float /*pitch*/, float /*pan*/, float /*gain*/) {
    return Audio::get().play(path, loop);
}

void AudioEngineEx::preloadEffect(const std::string& path) { Audio::get().preload(path); }
