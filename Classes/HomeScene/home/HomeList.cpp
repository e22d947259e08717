#include "Classes/HomeScene/home/HomeList.h"

#include "Classes/core/LogoutSteps.h"

static UntilLogout<std::vector<HomeListEntry>> homes;
std::vector<HomeListEntry>& homeList() { return *homes; }
