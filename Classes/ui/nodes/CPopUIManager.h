#pragma once

#include <vector>

#include "Classes/core/CSingleton.h"
#include "engine/scene/Layer.h"

// A mark for layers that come onto the running scene without being popups: toasts, wait indicators, guides.
//   class tipS : public Layer, public NoPopup { … };
class NoPopup {
public:
    virtual ~NoPopup() = default;
};

// Stacks the popups that are added to the running scene: each lies above the one before it.
//
// Who opens a flow of popups calls startListen() first; it ends by itself with the last popup. A popup that is being
// created takes priorityForNext() as its touch priority.
class CPopUIManager : public Object, public CSingleton<CPopUIManager> {
public:
    void startListen();
    void endListen();
    bool getIslistening() const { return listening_; }
    int getPoPtouchPriority() const;  // of the last popup; −1 when there is none
    int priorityForNext(int whenAlone) const;
    void listener(Node* node, bool added);

private:
    struct NodeInfo {
        Weak<Layer> node;
        int priority;
    };
    void forgetDead();

    std::vector<NodeInfo> popups_;
    Weak<class Scene> scene_;
    bool listening_ = false;
};
