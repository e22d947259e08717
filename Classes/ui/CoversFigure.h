#pragma once

#include "Classes/core/GameEventListener.h"

// A member of screens that cover the hub's large figure, which keeps quiet as long as one of them lives.
//   class FriendsLayer : public ModalPopup { … CoversFigure coversFigure_; };
class CoversFigure {
public:
    CoversFigure() { GameEventListener::getInstance()->dispatcherEvent("ADDLAYERUPSPINE"); }
    ~CoversFigure() { GameEventListener::getInstance()->dispatcherEvent("REDUCELAYERUPSPINE"); }
    CoversFigure(const CoversFigure&) = delete;
    CoversFigure& operator=(const CoversFigure&) = delete;
};
