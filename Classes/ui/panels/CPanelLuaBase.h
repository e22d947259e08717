#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// A panel that is written in a script: "ui/NAME.lua" defines a global table NAME. The demo has PanelActive.
class CPanelLuaBase : public CPanelBase {
public:
    using CPanelBase::CPanelBase;
    bool init() override;  // false when the script is missing or fails

    void buildControls() override;
    void adjustScreen() override;
    void close() override;
    void onEnter() override;

private:
    void call(const char* method, const class ScriptValue& argument);
    bool closing_ = false;
};
