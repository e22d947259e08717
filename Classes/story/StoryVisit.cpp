#include "Classes/story/StoryVisit.h"

#include "Classes/core/LogoutSteps.h"

static UntilLogout<StoryVisit> visit;
StoryVisit& storyVisit() { return *visit; }
