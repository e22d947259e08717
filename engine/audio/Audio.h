#pragma once

#include <memory>
#include <set>
#include <string>

#include "engine/base/Method.h"

// Sounds and music by id. Calls with ids that have ended do nothing; a missing file plays nothing.
class Audio {
public:
    static constexpr int kInvalid = -1;
    enum class State { Error = -1, Initializing = 0, Playing = 1, Paused = 2 };

    // Where sounds go. This one is silent, and a sound ends at once unless it loops; the mixer derives from it, and so
    // does what a test records with.
    class Output {
    public:
        virtual ~Output() = default;
        virtual bool start(int id, const std::string& path, bool loop, float volume);
        virtual void stop(int id) { looping_.erase(id); }
        virtual void pause(int /*id*/) {}
        virtual void resume(int /*id*/) {}
        virtual void setVolume(int /*id*/, float /*volume*/) {}
        virtual void setLoop(int id, bool loop);
        virtual void preload(const std::string& /*path*/) {}
        virtual bool hasEnded(int id) { return !looping_.contains(id); }  // the last that is asked about an ended sound

    private:
        std::set<int> looping_;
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

    // Raised before sounds resume after a pause of the whole program: tries again to open a device that was missing.
    void setNeedCheck(bool needed);

    void update();  // the frame loop's part: reports finished sounds

private:
    Audio();
    ~Audio();
    Output& output();
    bool openDevice();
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
