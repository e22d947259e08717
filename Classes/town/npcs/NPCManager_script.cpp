#include "Classes/town/npcs/NPCManager.h"
#include "engine/base/Values.h"
#include "engine/script/Binder.h"

BIND(npcs) {
    module.type<_strNPCUnLock>("_strNPCUnLock", base<Object>)
        .variable<&_strNPCUnLock::npcId>("npcId")
        .variable<&_strNPCUnLock::bigGateId>("bigGateId")
        .variable<&_strNPCUnLock::missionId>("missionId")
        .variable<&_strNPCUnLock::missionType>("missionType");
    module.type<NPCManager>("NPCManager")
        .function<&NPCManager::getInstance>("getInstance")
        .method<&NPCManager::get_exist_npc_level_by_id>("get_exist_npc_level_by_id")
        .method<&NPCManager::get_npc_icon>("get_npc_icon")
        .method<&NPCManager::get_npc_name_by_id>("get_npc_name_by_id")
        .method<&NPCManager::get_now_level_last_value>("get_now_level_last_value")
        .method<&NPCManager::get_level_up_Total_value>("get_level_up_Total_value")
        .method<&NPCManager::is_npc_have>("is_npc_have")
        .method<&NPCManager::is_npc_exist>("is_npc_exist")
        .method<&NPCManager::get_npc_unlock_condition>("get_npc_unlock_condition")
        .method<&NPCManager::can_enter_npc_room>("can_enter_npc_room")
        .method<&NPCManager::setCurrentNPC>("setCurrentNPC")
        .method<&NPCManager::getCurrentNPC>("getCurrentNPC")
        .method<&NPCManager::getNpcInfoFromServer>("getNpcInfoFromServer")
        .method<&NPCManager::get_exist_npc_id_CCArray>("get_exist_npc_id_CCArray");
}
