#pragma once

#include <memory>
#include <string>

#include "engine/base/Method.h"

// Sounds and music by id. Calls with ids that have ended do nothing; a missing file plays nothing.
class Audio {
public:
    static constexpr int kInvalid = -1;
    enum class State { Error = -1, Initializing = 0, Playing = 1, Paused = 2 };

    // The mixer, or what a test records with.
    class Output {
    public:
        virtual ~Output() = default;
        virtual bool start(int id, const std::string& path, bool loop, float volume) = 0;
        virtual void stop(int id) = 0;
        virtual void pause(int id) = 0;
        virtual void resume(int id) = 0;
        virtual void setVolume(int id, float volume) = 0;
        virtual void setLoop(int id, bool loop) = 0;
        virtual void preload(const std::string&) {}
        virtual bool hasEnded(int id) = 0;
    };

    static Audio& get();
    void setOutput(std::unique_ptr<Output> output);  // null: the device's own

    int play(const std::string& path, bool loop = false, float volume = 1);  // kInvalid on failure
    void preload(const std::string& path);
    void stop(int id);
    void stopAll();
    void pause(int id);
    void pauseAll();
    void resume(int id);
    void resumeAll();
    void setVolume(int id, float volume);
    float getVolume(int id) const;
    void setLoop(int id, bool loop);
    State getState(int id) const;
    // On the main thread when the sound has played to its end; not after stop().
    void setFinishCallback(int id, const Method<int, std::string>& callback);

    // Raised before sounds resume after a pause of the whole program: the device may have dropped its output meanwhile.
    void setNeedCheck(bool needed);

    void update();  // the frame loop's part: reports finished sounds

private:
    Audio();
    ~Audio();
    struct Sounds;
    std::unique_ptr<Sounds> sounds_;
};

// Plays the sounds of buttons; the director holds it.
class AudioEngineEx : public Object {
public:
    static AudioEngineEx* sharedEngine();

    int playEffect(const std::string& path, bool loop = false, float pitch = 1, float pan = 0, float gain = 1);
    void preloadEffect(const std::string& path);
};
