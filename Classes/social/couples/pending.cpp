// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/couples/CPAddSign.h"
#include "Classes/social/couples/CPFind.h"
#include "Classes/social/couples/CPFriendsLayer.h"
#include "Classes/social/couples/CPManager.h"

void CPAddSign::saveAndExit() { PENDING(); }

CPFind* CPFind::create() {
    PENDING();
    return nullptr;
}
void CPFind::refreshHopeCD() { PENDING(); }
void CPFind::refreshLayer() { PENDING(); }

CPFriendsLayer* CPFriendsLayer::create() {
    PENDING();
    return nullptr;
}

std::vector<int> CPManager::getCommonDataKeys() const {
    PENDING();
    return {};
}
