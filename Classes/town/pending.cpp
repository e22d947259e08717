// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/town/NPCExchangeLayer.h"
#include "Classes/town/NPCManager.h"
#include "Classes/town/PublicMapManager.h"
#include "Classes/town/PublicSceneEntry.h"
#include "Classes/town/popupSelectFBLine.h"

void NPCExchangeLayer::createNPCExchangeLayer(int) { PENDING(); }

NPCManager* NPCManager::getInstance() {
    static NPCManager instance;
    return &instance;
}
void NPCManager::destoryInstance() { PENDING(); }
void NPCManager::addExistNPC(const _strExistNPCInfo&) { PENDING(); }
void NPCManager::setSendGift_times(int) { PENDING(); }
void NPCManager::get_NPC_list_Call_Back() { PENDING(); }
std::string NPCManager::get_npc_name_by_id(int) const {
    PENDING();
    return {};
}
void NPCManager::get_npc_cloth(int, std::vector<int>&) const { PENDING(); }
std::vector<int> NPCManager::get_all_npc_id_vector(bool) const {
    PENDING();
    return {};
}
void NPCManager::getNpcInfoFromServer() { PENDING(); }
void NPCManager::create_NPC_List_Layer(bool) { PENDING(); }

void popupSelectFBLine::refreshTable(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

PublicMapManager* PublicMapManager::getInstance() {
    static PublicMapManager instance;
    return &instance;
}
void PublicMapManager::destoryInstance() { PENDING(); }
int PublicMapManager::getTotleMapNumber() const {
    PENDING();
    return 0;
}
std::string PublicMapManager::getMapDes(int) const {
    PENDING();
    return {};
}
void PublicMapManager::cleanAllTodayDigPoint() { PENDING(); }
const DigPoint* PublicMapManager::refreshTodayDigPoint(int, int, bool, int) {
    PENDING();
    return nullptr;
}
std::vector<DigPoint> PublicMapManager::getCurrentMapTodayDigPoint() const {
    PENDING();
    return {};
}
const DigPoint* PublicMapManager::getMapDigPointInfo(int, int) const {
    PENDING();
    return nullptr;
}
bool PublicMapManager::checkIsNearDigPoint(Point) {
    PENDING();
    return false;
}
void PublicMapManager::checkDigDataFromServer() { PENDING(); }

PublicSceneEntry* PublicSceneEntry::create() {
    PENDING();
    return nullptr;
}
void PublicSceneEntry::checkToCreate() { PENDING(); }
void PublicSceneEntry::refreshUsersNum(const std::vector<int>&, const std::vector<int>&) { PENDING(); }
