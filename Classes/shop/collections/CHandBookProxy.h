#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

// The book of collections.
class CHandBookProxy : public CProxyBase, public CSingleton<CHandBookProxy> {
public:
    void sendGetHandBookInfo();
    void updataState();
    void autoOpen();
    void openPanelByID(Node* parent, int suitId);
    bool hasRewardHandBook() const;
};
