#pragma once

#include "Classes/core/CSingleton.h"

// Tells what a chapter whose missions are passed still asks for: an ordinary one its suit, a hard one stars.
class showSuitOrStarWarn : public Object, public CSingleton<showSuitOrStarWarn> {
public:
    int showWarn(int gate);  // 1 when there was something to tell, else 0
    void btnEnsure(Object* sender = nullptr);

private:
    int gate_ = 0;
};
