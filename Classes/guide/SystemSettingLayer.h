#pragma once

#include "Classes/ui/Popup.h"

// Switches music, sounds, voices and the sight of other players in town, and leaves the server.
class SystemSettingLayer : public Popup<SystemSettingLayer> {
public:
    static constexpr Place kPlace{.tag = 510, .z = 200, .coversFigure = true, .priority = -640};

    static SystemSettingLayer* createSystemSettingLayer() { return open(); }
    static SystemSettingLayer* getSystemSettingLayer() { return find(); }
    static void destorySystemSettingLayer() { closeIfOpen(); }
    void destoryLayer() { close(); }

    // The stored switches. Storing one neither shows nor applies it.
    static bool getMusicState();
    static bool getVoiceState();  // sound effects
    static bool getDubbingState();
    static bool getShieldState();
    static void setMusicState(bool on);
    static void setVoiceState(bool on);
    static void setDubbingState(bool on);
    static void setShieldState(bool on);

    bool init() override;
    void onExit() override;

private:
    void BtnMusic();
    void BtnVoice();
    void BtnDubbing();
    void BtnShield();
    // Show the stored state, and apply it.
    void setMusicPlay();
    void setVoicePlay();
    void setDubbingPlay();
    void setShield();
    void setButtonShowByTagAndState(int number, bool on);
    static void BtnAccountExit();
    static void BtnBindPhone();

    Ui root_;
};
