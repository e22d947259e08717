// Who answers the shared services: they lie below the features and know none of them (see Classes/core/Hooks.h). A
// feature may as well put its own line beside its class.
#include "Classes/HomeScene/SeedManager.h"
#include "Classes/HomeScene/TingYuanManager.h"
#include "Classes/app/CHotUpdate.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/ItemKind.h"
#include "Classes/core/commonDataManager.h"
#include "Classes/guide/SystemNoticeManager.h"
#include "Classes/mission/BossManager.h"
#include "Classes/mission/DailyMissionManager.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SRewardLayer.h"
#include "Classes/mission/commonSettleLayer.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/sdk/SDKManager.h"
#include "Classes/shop/CAchieveProxy.h"
#include "Classes/shop/CBuyProxy.h"
#include "Classes/shop/CHandBookBackProxy.h"
#include "Classes/shop/CHandBookProxy.h"
#include "Classes/shop/Gashapon.h"
#include "Classes/shop/VIPManager.h"
#include "Classes/shop/shopXML.h"
#include "Classes/social/CChatProxy.h"
#include "Classes/social/CPXml.h"
#include "Classes/social/EmailManager.h"
#include "Classes/social/titleManager.h"
#include "Classes/town/NPCManager.h"
#include "Classes/town/PublicMapManager.h"
#include "Classes/ui/CPanelManager.h"
#include "Classes/ui/tipS.h"

namespace {

const Hook toast(&Hooks::showToast, [](const std::string& text) { tipS::create(text); });
const Hook reward(&Hooks::showReward, &commonSettleLayer::addItems);
const Hook panels(&Hooks::closePanels, [] { CPanelManager::getInstancePtr()->closeAll(); });
const Hook version(&Hooks::localVersion, [] { return CHotUpdate::getInstancePtr()->getLocalVersion(); });
const Hook coupleLevel(&Hooks::coupleLevel, [] { return CPXml::getInstance()->getImacyLevel(); });
const Hook buyMore(&Hooks::offerToBuy, [](int itemId) {
    if (itemId == kDiamondItem) VIPManager::getInstance()->createVIPLayer(VIPLAYER_MAIN);
    if (itemId == kGoldItem) CBuyProxy::getInstancePtr()->openPanel(VIP_RESTRICTION_BUYGOLD);
});
const Hook missionPassed(&Hooks::isMissionPassed, [](int gate, int mission, int type) {
    return MissionManager::getInstance()->isThroughMission(gate, mission, type);
});
const Hook missionName(&Hooks::missionName, [](int gate, int mission, int type) {
    auto* missions = MissionManager::getInstance();
    return missions->isMissionExist(gate, mission, type) ? std::optional(missions->getMissionName(gate, mission, type))
                                                         : std::nullopt;
});

const OnCommonData gates(COMMON_DATA_BIG_GATE_INFO, [] {
    MissionManager::getInstance()->setMissionFromServerFlag(true);
    GameEventListener::getInstance()->dispatcherEvent("MISSION_INFO_CHANGE");
    SRewardLayer::reloadTableView();
    MissionManager::getInstance()->checkBigGateOpenFlag();
});
const OnCommonData openMissions(COMMON_DATA_MISSION_OPEN,
                                [] { MissionManager::getInstance()->checkBigGateOpenFlag(); });
const OnCommonData prices(COMMON_DATA_SHOP, [] { shopXML::getInstance()->refreshCurrencyShow(); });
const OnCommonData achievements(COMMON_DATA_ACHIEVE, [] {
    CAchieveProxy::getInstancePtr()->autoOpen();
    for (int kind = 1; kind <= 6; ++kind) CAchieveProxy::getInstancePtr()->setProgressInfo(kind);
});
const OnCommonData handbook(COMMON_DATA_HANDBOOK, [] {
    CHandBookProxy::getInstancePtr()->updataState();
    CHandBookProxy::getInstancePtr()->autoOpen();
});
const OnCommonData recommended(COMMON_DATA_RECOMMEND_CLOTHES, [] {
    if (auto* layer = recommendClothLayer::getRecommendClothLayer()) layer->netCallBackCreateView();
});

const AfterLogin fetches[] = {
    {LoginStep::CHandBookProxy, [] { CHandBookProxy::getInstancePtr()->sendGetHandBookInfo(); }},
    {LoginStep::MissionManager, [] { MissionManager::getInstance()->sendAllMissionKeyToServer(); }},
    {LoginStep::EmailManager, [] { EmailManager::getInstance()->getAllMailSimpleInfoFormServer(); }},
    {LoginStep::titleManager, [] { titleManager::getInstance()->getExistTitleFromServer(0); }},
    {LoginStep::NPCManager, [] { NPCManager::getInstance()->getNpcInfoFromServer(); }},
    {LoginStep::SeedManager, [] { SeedManager::getInstance()->getCommonDataFromServer(); }},
};

const AtLogout singletons[] = {
    {LogoutStep::CAchieveProxy, &CAchieveProxy::destoryInstance},
    {LogoutStep::CHandBookProxy, &CHandBookProxy::destoryInstance},
    {LogoutStep::CHandBookBackProxy, &CHandBookBackProxy::destoryInstance},
    {LogoutStep::MissionManager, &MissionManager::destoryInstance},
    {LogoutStep::searchEmenyDat, &searchEmenyDat::destoryInstance},
    {LogoutStep::CPXml, &CPXml::destoryInstance},
    {LogoutStep::BossManager, &BossManager::destoryInstance},
    {LogoutStep::NPCManager, &NPCManager::destoryInstance},
    {LogoutStep::DailyMissionManager, &DailyMissionManager::destoryInstance},
    {LogoutStep::titleManager, &titleManager::destoryInstance},
    {LogoutStep::PublicMapManager, &PublicMapManager::destoryInstance},
    {LogoutStep::Gashapon, &Gashapon::destoryInstance},
    {LogoutStep::shopXML, &shopXML::destoryInstance},
    {LogoutStep::TingYuanManager, &TingYuanManager::destoryInstance},
    {LogoutStep::VIPManager, &VIPManager::destoryInstance},
    {LogoutStep::CChatProxy, &CChatProxy::destoryInstance},
    {LogoutStep::SystemNoticeManager, &SystemNoticeManager::destoryInstance},
    {LogoutStep::EmailManager, &EmailManager::destoryInstance},
    {LogoutStep::SDKManager, &SDKManager::destoryInstance},
};

}  // namespace
