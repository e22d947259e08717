#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// Asks for the text of a horn, a line that everybody sees.
class CPanelChatArea : public CPanelBase {
public:
    CPanelChatArea() : CPanelBase("PanelChatArea") {}
    void reflashHorn();
};
