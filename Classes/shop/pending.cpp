// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/shop/CShopEnterProxy.h"

void CShopEnterProxy::openPanel() { PENDING(); }
