// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/shop/vip/CBuyProxy.h"
#include "Classes/shop/vip/VIPLayer.h"

void CBuyProxy::openPanel(int) { PENDING(); }

void VIPLayer::vipLevelUpCallBack() { PENDING(); }
void VIPLayer::getRewardCallBack() { PENDING(); }
