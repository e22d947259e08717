#pragma once

#include "Classes/ui/panels/CPanelBase.h"

class _strPlayerInfo;

class CPanelChat : public CPanelBase {
public:
    CPanelChat() : CPanelBase("PanelChat") {}
    void reflashChatItem();
    void createModel(const _strPlayerInfo* info);
};
