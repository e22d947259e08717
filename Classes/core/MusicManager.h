#pragma once

#include <map>
#include <string>

#include "Classes/core/CSingleton.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Node.h"

enum MUSICTYPE : int {
    MUSICTYPE_BACKGROUND = 1,
    MUSICTYPE_VOICE = 2,    // sound effects
    MUSICTYPE_DUBBING = 3,  // spoken lines
    MUSICTYPE_MAX = 4,
};

// What a line is spoken at.
enum DUBBING_TYPE : int {
    DUBBING_TYPE_BEIMO_BUKAIXING = 0,  // touched: unhappy
    DUBBING_TYPE_BEIMO_JINGYA = 1,     // touched: surprised
    DUBBING_TYPE_BEIMO_KAIXING = 2,    // touched: happy
    DUBBING_TYPE_DAIJI_JIANGHUA = 3,   // idle: chats
    DUBBING_TYPE_DAIJI_FACHOU = 4,     // idle: worries
    DUBBING_TYPE_DAIJI_FANKUN = 5,     // idle: is tired
    DUBBING_TYPE_DAIJI_KAIXING = 6,    // idle: is happy
    DUBBING_TYPE_MAX = 7,
};

enum DUBBING_SEX_TYPE : int {
    DUBBING_SEX_BOY = 0,
    DUBBING_SEX_GIRL = 1,
    DUBBING_SEX_MAID = 2,
    DUBBING_SEX_MALEDEACON = 3,
    DUBBING_SEX_MAX = 4,
};

// All sound that the game plays: one piece of music at a time, effects, and spoken lines, over which the music falls
// back. Each kind has a switch in the stored settings. Names are relative to "music/".
//
// Event "DUBBING_END", with the file's path: a spoken line has ended.
class MusicManager : public Node, public CSingleton<MusicManager> {
public:
    void preload(const std::string& path) { Audio::get().preload(path); }  // relative to nothing
    void playMusic(const std::string& name, MUSICTYPE type, bool loop);    // music always loops

    // The piece that is playing only changes its volume. One that doesn't loop hands over to the one before it.
    void changeBGM(const std::string& name, bool loop, float volume);
    void fadeOutBackMusic();
    void fadeInBackMusic(const std::string& name);
    void playEffect(const std::string& name, MUSICTYPE type, bool loop);
    // Pauses the music while somebody records or listens. What was silent before stays so afterwards.
    void setHushed(bool hushed);

    // A random line. Answers what it is about, or DUBBING_TYPE_MAX when its file is missing.
    void playPlayerDubbing(DUBBING_TYPE type, DUBBING_SEX_TYPE voice);
    DUBBING_TYPE playDaiJiDubbing(DUBBING_SEX_TYPE voice);  // about nothing: the figure is idle
    bool isSpeaking() const { return Audio::get().getState(dubbing_) != Audio::State::Error; }
    void stopPlayerDubbing();
    void fadeOutDubbing() { fadeOutCommonEffect(dubbing_); }
    void fadeOutCommonEffect(int audioId);

    void stopMusicByType(MUSICTYPE type, const std::string& name, bool all);  // `all`: every sound there is
    int getIdByName(const std::string& name) const;                           // of an effect; −1 when it never played
    bool isPlayingEffect(const std::string& name) const;

    // The player's switches.
    void setBackMusicState(bool on);
    void setEffectState(MUSICTYPE type, bool on);
    bool getBackGroundMusicState() const;
    bool getEffectState(MUSICTYPE type) const;

    void setBackMusicVolume(float volume);
    void setDubbingVolume(float volume);
    void setVoiceVolume(float volume) { effectVolume_ = volume; }  // of effects to come
    void setVolumeByID(int audioId, float volume) { Audio::get().setVolume(audioId, volume); }
    void setVolumeByName(const std::string& name, float volume) { setVolumeByID(getIdByName(name), volume); }

    // Steps of the fades, and what follows them.
    void fadeOutBackMusicCallback(float seconds);
    void fadeInBackMusicCallback(float seconds);
    void onBackMusicFadeFinish(bool out);
    void fadeOutCommonEffectCallBack(float seconds);
    void onCommonEffectFadeFinish(bool out);
    void onPlayDubbingFinish(int audioId, const std::string& path);

private:
    void restoreMusicVolume();
    void stopFades();

    int music_ = Audio::kInvalid, dubbing_ = Audio::kInvalid, fading_ = Audio::kInvalid;
    bool hushed_ = false;
    float musicVolume_ = 1, effectVolume_ = 1, dubbingVolume_ = 1;
    std::string musicName_, previousName_;
    std::map<std::string, int> effects_;  // the last id of each
};
