#include "Classes/town/npcs/NPCListLayer.h"

#include "Classes/core/Whereabouts.h"
#include "Classes/core/player/Changes.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/town/npcs/NPCListCell.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/town/npcs/NPCTouchReport.h"
#include "Classes/ui/tipS.h"
#include "engine/draw/NineSlice.h"
#include "engine/ui/ScrollView.h"

namespace {

constexpr Tags kBackground{1}, kFrame{4}, kList{5}, kBack{6};  // of "NPCBoard"
// Of "NPCNode".
constexpr Tags kPortrait{10}, kPlaceholder{10, 1}, kLevel{2, 2}, kLevelMark{2, 2, 3}, kName{3, 1, 2};
constexpr Tags kProgress{3, 1, 4}, kEnter{4}, kHearts{11};
constexpr int kHeartCount = 5;

std::string howToUnlock(int npcId) {
    constexpr int kSecondStory = 1000;
    const auto* mission = npcs().get_npc_unlock_condition(npcId);
    if (!mission) return text("NPC_Is_UnLock");
    if (mission->bigGateId <= kSecondStory) return text("NPC_UnLock_des", mission->bigGateId, mission->missionId);
    return text("NPC_UnLockFaer_des", mission->bigGateId % kSecondStory, mission->missionId);
}

}  // namespace

bool NPCListLayer::init() {
    Ui root = showLayout("NPCBoard", Hang::Top);
    if (!root) return false;
    root[kBack].onTap([this] { BtnBack(); });
    for (const Tags& part : {kBackground, kFrame, kList}) root[part].stretch();
    initTable(root[kList].size({root[kBackground].size().width, root[kList].size().height}));
    return true;
}

void NPCListLayer::initTable(const Ui& box) {
    npcs_ = {box, {.size = {600, 120}}, method(this, &NPCListLayer::setNpcData)};
    if (auto* table = npcs_.ui().as<ScrollView>())
        table->setScrollBar(nullptr, NineSlice::create("ui/commonUI/commonUI_someBG5.png"), 10, {-26, 0});
    reLoadData();
    listen(this, kPlayerChanged, [this] { reLoadData(); });
}

void NPCListLayer::reLoadData() { npcs_.update(npcs().get_all_npc_id_vector_order_by_mission()); }

void NPCListLayer::setNpcData(Ui row, const int& npcId) { row.add(NPCListCell::create(npcId), {300, 55}).z(1).tag(1); }

void NPCListLayer::onEnter() {
    Popup::onEnter();
    reportNpcTouch("NPClove_1");
}

void NPCListLayer::onExit() {
    Popup::onExit();
    announce("REFRESH_MISSION_LAYER");
}

bool NPCListCell::init() {
    root_ = Ui(this).addLayout("NPCNode").z(1).tag(100).anchor(0.5f, 0.5f);
    if (!root_) return false;
    root_[kPlaceholder].hide();
    root_[kEnter].onTap([this] { BtnEnterNPCHome(); });
    portrait_ = root_[kPortrait].addSprite("").z(10).tag(1);
    setNPCId(npcId_);
    return true;
}

void NPCListCell::setNPCId(int npcId) {
    npcId_ = npcId;
    const int level = npcs().get_exist_npc_level_by_id(npcId);
    const bool known = npcs().is_npc_have(npcId);
    portrait_.picture(format("picture/npc/%s.png", npcs().get_npc_icon(npcId)), {80, 80}).gray(!known);
    level_.remove();
    level_ = root_[kLevel].addDigits(1, std::to_string(level), root_[kLevelMark].position());
    level_.tag(111).anchor(0.5f, 0.5f).scale(0.6f);
    root_[kName].text(npcs().get_npc_name_by_id(npcId));
    root_[kProgress].text(
        known ? format("%d/%d", npcs().get_now_level_last_value(npcId), npcs().get_level_up_Total_value(level))
              : "--/--");
    for (int heart = 1; heart <= kHeartCount; ++heart) root_[kHearts][heart].show(heart <= level);
    root_[kHearts].show(known);
}

void NPCListCell::BtnEnterNPCHome() {
    if (NPCListLayer::find() && npcs().is_npc_exist(npcId_)) reportNpcTouch("NPClove_2", npcId_);
    if (!npcs().is_npc_have(npcId_)) {
        tipS::create(howToUnlock(npcId_));
    } else if (whereIsThePlayer() == Whereabouts::NpcRoom && npcs().getCurrentNPC() == npcId_) {
        tipS::createWithXml("HelloWorld_InThisRoom");
    } else if (npcs().can_enter_npc_room(npcId_)) {
        npcs().setCurrentNPC(npcId_);
        EXTestZoomControllerLayer::enterNPCRoom();
    }
}
