// Who the characters are, and what they wear.
#include <map>

#include "Classes/core/CSingleton.h"
#include "Classes/core/util/Text.h"
#include "Classes/town/npcs/NPCManager.h"
#include "engine/io/Xml.h"

namespace {

struct CharacterTable : CSingleton<CharacterTable> {
    CharacterTable() {
        const XmlTable table("table/npcs.xml");
        for (XmlRow row : table.root())
            rows[row.number("ID")] = {row.number("ID"),     row.text("Realname"), row.number("sex"),
                                      row.number("map_id"), row.text("Location"), row.text("Msg"),
                                      row.text("cloth"),    row.text("File"),     row.number("npchigh")};
    }
    std::map<int, _strNPCMainInfo> rows;
};

}  // namespace

const _strNPCMainInfo* NPCManager::getNPCMainInfoById(int npcId) const {
    const auto& rows = CharacterTable::getInstance()->rows;
    const auto found = rows.find(npcId);
    return found == rows.end() ? nullptr : &found->second;
}

std::string NPCManager::get_npc_name_by_id(int npcId) const {
    const auto* info = getNPCMainInfoById(npcId);
    return info ? info->Realname : "";
}

int NPCManager::get_npc_sex_by_id(int npcId) const {
    const auto* info = getNPCMainInfoById(npcId);
    return info ? info->sex : -1;
}

void NPCManager::get_npc_cloth(int npcId, std::vector<int>& clothIds) const {
    const auto* info = getNPCMainInfoById(npcId);
    clothIds = info && !info->cloth.empty() ? splitToVec(info->cloth, ",") : std::vector<int>();
}
