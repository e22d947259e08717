#include "Classes/social/couples/CoupleCard.h"

#include "Classes/core/LogoutSteps.h"

static UntilLogout<CoupleCard> card;
CoupleCard& coupleCard() { return *card; }
