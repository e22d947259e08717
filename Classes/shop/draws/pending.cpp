// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LogoutSteps.h"
#include "Classes/shop/draws/Gashapon.h"

static const AtLogout freeGashapon(LogoutStep::Gashapon, &Gashapon::destoryInstance);

void ButtleGum::setLayerType(int, int) { PENDING(); }

Gashapon* Gashapon::getInstance() {
    static Gashapon instance;
    return &instance;
}
void Gashapon::destoryInstance() { PENDING(); }
std::vector<int> Gashapon::getGashaponsCommdata() const {
    PENDING();
    return {};
}
bool Gashapon::haveFreeRed() const {
    PENDING();
    return false;
}
void Gashapon::addButtleGumLayer() { PENDING(); }
ButtleGum* Gashapon::getButtleGumLayer() const {
    PENDING();
    return nullptr;
}
void Gashapon::addRewardVec(const std::vector<int>&, const std::vector<int>&) { PENDING(); }
