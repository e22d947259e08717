#include "Classes/mission/daily/TaskRow.h"

#include <algorithm>

#include "Classes/HomeScene/home/popupVisitHomeLayer.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/fitting/workshop/MakeUpCloth.h"
#include "Classes/mission/daily/DailyMissionManager.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/shop/draws/Gashapon.h"
#include "Classes/shop/stores/shopManager.h"
#include "Classes/shop/vip/VIPManager.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/town/maps/PublicSceneEntry.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/ui/Ui.h"
#include "Classes/ui/tipS.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"

namespace {

enum Jump {
    kFirstAtHome = 1,
    kLastAtHome = 9,
    kStory = 10,
    kArena = 11,
    kShop = 12,
    kWorkshop = 13,
    kPartnersHome = 14,
    kVip = 15,
    kNeighbours = 16,
    kVisits = 17,
    kCourtyardOrDraws = 18,  // for a couple the draws
    kTown = 20,
};

const char* lockOf(int jump, TaskKind kind) {
    switch (jump) {
        case kArena: return "UnLock_Arena";
        case kWorkshop: return "UnLock_MakeUp";
        case kPartnersHome: return "UnLock_CP";
        case kNeighbours: return "UnLock_Like";
        case kVisits: return kind == TaskKind::Own ? "UnLock_TakeParty" : nullptr;
        case kCourtyardOrDraws: return kind == TaskKind::Own ? "UnLock_Garden" : nullptr;
        default: return nullptr;
    }
}

void goToCourtyard() { EXTestZoomControllerLayer::enterTingYuan(MyTools::getSelfUserId()); }

void goHome() {
    constexpr int kFromDailyTasks = 4;
    EXTestZoomControllerLayer::setCallBackIndex(kFromDailyTasks);
    EXTestZoomControllerLayer::enterRoom(MyTools::getSelfUserId(), MyTools::GetInstance()->sc_defaultRoomID);
}

}  // namespace

void showTaskProgress(const Ui& text, const Ui& bar, int progress, int need) {
    const int shown = std::min(progress, need);
    text.text("%d/%d", shown, need);
    bar.percent(need > 0 ? 100.f * static_cast<float>(shown) / static_cast<float>(need) : 100);
}

void showTaskButton(const Ui& button, const DAILY_MISSION& task) {
    const char* face = task.isDone() ? "ui/btnTagUI/btn_getGiftDaily.png" : "ui/btnTagUI/btn_goGetDaily.png";
    if (auto* control = button.picture(face).enable(!task.isTaken()).as<Button>())
        control->setBackground(ControlState::Disabled, task.isDone() ? "ui/btnTagUI/btn_alreadyGetDaily.png" : face);
}

bool claimTask(const DAILY_MISSION& task, TaskKind kind) {
    return GameNetDelegate::sharedDelegate()->CS_Get_Reward(task.id, static_cast<int>(kind));
}

void jumpToGet(const DAILY_MISSION& task, TaskKind kind) {
    const MISSION_EVENT* event = DailyMissionManager::getInstance()->getMissionEventById(task.eventId);
    const int jump = event ? event->jumpKind : 0;
    if (const char* lock = lockOf(jump, kind); lock && !UnLockManager::getInstance()->isLockUnLocked(lock)) {
        tipS::createWithXml("FittingRoomScene_noLock");
        return;
    }
    auto* server = GameNetDelegate::sharedDelegate();
    if (jump >= kFirstAtHome && jump <= kLastAtHome) return goHome();
    switch (jump) {
        case kStory: server->CS_OnLine_Get_Comment_Data(COMMON_DATA_WORLD, {80005001, 80005002}); break;
        case kArena: hooks().showHub(kHubThenArena); break;
        case kShop: shopManager::getInstance()->createWithShopType(SHOP_CLOTHES); break;
        case kWorkshop:
            if (auto* workshop = MakeUpCloth::createMakeUpCloth()) workshop->ChangeFunctionState(MAKEUP_TYPE_MAKE);
            break;
        case kPartnersHome:
            if (const int partner = DailyMissionManager::getPartnerId())
                server->CS_Get_Player_Info(partner, kind == TaskKind::Own ? kEnterPartnersHome : kEnterPartnersRoom);
            break;
        case kVip: VIPManager::getInstance()->createVIPLayer(VIPLAYER_DETAIL); break;
        case kNeighbours: NPCManager::getInstance()->create_NPC_List_Layer(true); break;
        case kVisits: popupVisitHomeLayer::addPopupVisitHomeLayer(); break;
        case kCourtyardOrDraws:
            if (kind == TaskKind::Couple)
                Gashapon::getInstance()->addButtleGumLayer();
            else
                goToCourtyard();
            break;
        case kTown: PublicSceneEntry::checkToCreate(); break;
    }
}

void onEnterRoom() {
    const auto* partner = playerInfoDat::getInstance()->getPlayerInfoByUserId(DailyMissionManager::getPartnerId());
    if (!partner) return;
    EXTestZoomControllerLayer::enterRoom(partner->userId, partner->default_room_id);
}
