#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

// How a character stands to the player.
struct _strExistNPCInfo {
    int npcId = 0;
    int love = 0;
    int rewardFlags = 0;
    int inviteFlag = 0;
};

// The mission that makes a character's friendship possible.
struct _strNPCUnLock : Object {
    int npcId = 0;
    int bigGateId = 0, missionId = 0, missionType = 0;
};

// A row of the table of characters.
struct _strNPCMainInfo {
    int ID = 0;
    std::string Realname;
    int sex = 0;
    int map_id = 0;
    std::string Location;
    std::string Msg;    // what it says in passing, with "//" between the lines
    std::string cloth;  // item ids, with "," between them
    std::string File;   // its skeleton
    int npchigh = 0;
};

class NPCManager {
public:
    static NPCManager* getInstance();
    static void destoryInstance();

    void add_npc_unlock_condition(const _strNPCUnLock& condition);
    void addExistNPC(const _strExistNPCInfo& npc);
    void setSendGift_times(int count);
    void get_NPC_list_Call_Back();
    std::string get_npc_name_by_id(int npcId) const;
    int get_npc_sex_by_id(int npcId) const;  // −1 for an id that is no character
    const _strNPCMainInfo* getNPCMainInfoById(int npcId) const;
    std::string get_npc_icon(int npcId) const;
    void enter_npc_send_gift_layer();
    void get_npc_cloth(int npcId, std::vector<int>& clothIds) const;
    std::vector<int> get_all_npc_id_vector(bool flag) const;
    std::vector<int> get_exist_npc_id_vector() const;
    void getNpcInfoFromServer();
    void create_NPC_List_Layer(bool firstGet);
    int getCurrentNPC() const;
    void enter_npc_room(int npcId);  // describes that room, and has it built
};
