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

    bool init() override;
    void onExit() override;

private:
    void setButtonShowByTagAndState(int row, bool on);
    static void BtnAccountExit();
    static void BtnBindPhone();

    Ui root_;
};
