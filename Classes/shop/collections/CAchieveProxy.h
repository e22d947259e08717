#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

class CAchieveProxy : public CProxyBase, public CSingleton<CAchieveProxy> {
public:
    void setProgressInfo(int kind);
    void openUI(Node* parent, int kind);
    void autoOpen();
    bool hasRewradAchieve() const;
    void sendGetAchieveInfo();  // asks the server
    bool popAchieves();         // drops the achievement that was announced last
};
