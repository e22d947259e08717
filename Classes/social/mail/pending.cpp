// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/mail/EmailManager.h"

void EmailManager::createMailLayer() { PENDING(); }
void EmailManager::showMailDetail(int) { PENDING(); }
