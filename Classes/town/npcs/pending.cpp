// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/town/npcs/NPCBubbleLayer.h"
#include "Classes/town/npcs/NPCExchangeLayer.h"
#include "Classes/town/npcs/NPCListCell.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/town/npcs/npcUILayer.h"

static const AtLogout freeNPCManager(LogoutStep::NPCManager, &NPCManager::destoryInstance);
static const AfterLogin fetch(LoginStep::NPCManager, [] { NPCManager::getInstance()->getNpcInfoFromServer(); });

void NPCExchangeLayer::createNPCExchangeLayer(int) { PENDING(); }

NPCManager* NPCManager::getInstance() {
    static NPCManager instance;
    return &instance;
}
void NPCManager::destoryInstance() { PENDING(); }
void NPCManager::add_npc_unlock_condition(const _strNPCUnLock&) { PENDING(); }
void NPCManager::addExistNPC(const _strExistNPCInfo&) { PENDING(); }
void NPCManager::setSendGift_times(int) { PENDING(); }
void NPCManager::get_NPC_list_Call_Back() { PENDING(); }
void NPCManager::enter_npc_send_gift_layer() { PENDING(); }
std::vector<int> NPCManager::get_all_npc_id_vector(bool) const {
    PENDING();
    return {};
}
void NPCManager::getNpcInfoFromServer() { PENDING(); }
void NPCManager::create_NPC_List_Layer(bool) { PENDING(); }

NPCBubbleLayer* NPCBubbleLayer::createNPCBubbleLayer() {
    PENDING();
    return nullptr;
}

npcUILayer* npcUILayer::createnpcUILayer() {
    PENDING();
    return nullptr;
}

void NPCManager::enter_npc_room(int) { PENDING(); }
int NPCManager::getCurrentNPC() const {
    PENDING();
    return 0;
}
std::string NPCManager::get_npc_icon(int) const {
    PENDING();
    return {};
}

std::vector<int> NPCManager::get_exist_npc_id_vector() const {
    PENDING();
    return {};
}
NPCListCell* NPCListCell::create(int) {
    PENDING();
    return nullptr;
}
