#include "demo/play/Screens.h"

#include "Classes/town/npcs/NPCBubbleLayer.h"
#include "Classes/town/npcs/NPCExchangeLayer.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/town/npcs/NPCRewardLayer.h"
#include "Classes/town/npcs/NPCSendGiftLayer.h"

namespace {

constexpr int kFlorist = 11;

template <class Screen>
void openForFlorist() {
    npcs().setCurrentNPC(kFlorist);
    Screen::open();
}

const Screens screens{
    {"npc-list", [] { npcs().create_NPC_List_Layer(true); }},
    {"npc-room", "script NativeSceneManager:showNpc(); see NPCListLayer; tap row 1 拜访; see npcUILayer; wait 1.5",
     "tap homeUI_zhijiemian"},
    {"npc-gifts", openForFlorist<NPCSendGiftLayer>, "tap 100,950"},
    {"npc-no-gifts", openForFlorist<NPCNoGiftLayer>},
    {"npc-bubbles", openForFlorist<NPCBubbleLayer>, "tap 100,950"},
    {"npc-exchange", [] { NPCExchangeLayer::createNPCExchangeLayer(kFlorist); }},
    {"npc-rewards", openForFlorist<NPCRewardLayer>},
};

}  // namespace
