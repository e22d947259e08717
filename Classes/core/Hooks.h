#pragma once

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Method.h"

class Node;

// What the loading screen loads, where its bar ends, and what comes then.
struct LoadingRequest {
    Method<> finished;
    std::vector<std::string> atlases, pictures;
    float percent = 0;
    std::string tip;
};

enum class PlayerValue { Power, Money, Diamond, Level, Nick };

// The shared services stand below the features and include none of them. What they need from a feature, the feature
// puts in here, beside its own class. What nobody has put in does nothing.
//
//   static const Hook toast(&Hooks::showToast, [](const std::string& text) { tipS::create(text, 0); });
struct Hooks {
    std::function<void(const std::string& text)> showToast = [](const std::string&) {};
    std::function<void(const std::vector<int>& itemIds, const std::vector<int>& counts)> showReward =
        [](const std::vector<int>&, const std::vector<int>&) {};
    std::function<void(int oldLevel, int newLevel)> showLevelUp = [](int, int) {};
    std::function<void(PlayerValue)> refreshTopBar = [](PlayerValue) {};
    std::function<void()> closePanels = [] {};
    std::function<void()> showLogin = [] {};
    std::function<void(LoadingRequest)> showLoading = [](const LoadingRequest& request) { request.finished(); };
    std::function<void(float percent, const std::string& tip)> showLoadingProgress = [](float, const std::string&) {};
    std::function<void(Node* figure, const std::vector<int>& clothIds)> dressStoryFigure =
        [](Node*, const std::vector<int>&) {};
    std::function<void(int itemId)> offerToBuy = [](int) {};                   // gold or diamonds
    std::function<std::string()> localVersion = [] { return std::string(); };  // of the downloaded content
    std::function<bool(int gate, int mission, int type)> isMissionPassed = [](int, int, int) { return false; };
    std::function<int()> coupleLevel = [] { return 0; };
    // Nothing when there is no such mission.
    std::function<std::optional<std::string>(int gate, int mission, int type)> missionName = [](int, int, int) {
        return std::nullopt;
    };
};

Hooks& hooks();

template <class F>
class Hook {
public:
    Hook(F Hooks::*where, std::type_identity_t<F> what) { hooks().*where = std::move(what); }
};

// What belongs to one login goes at logout and before a restart, in this order.
//
//   static const AtLogout freeShop(LogoutStep::shopXML, &shopXML::destoryInstance);
enum class LogoutStep {
    CAchieveProxy,
    CHandBookProxy,
    CHandBookBackProxy,
    MissionManager,
    searchEmenyDat,
    UnLockManager,
    CPXml,
    designXML,
    itemScoreManager,
    ItemXMLManager,
    styleManager,
    suitsXML,
    LevelTable,
    BossManager,
    NPCManager,
    DailyMissionManager,
    titleManager,
    PublicMapManager,
    Gashapon,
    shopXML,
    showItemListManager,
    TalkingDataXML,
    TingYuanManager,
    VIPManager,
    XMLParser,
    CClothesMutex,
    CChatProxy,
    shopCpXML,
    SystemNoticeManager,
    ShopWaBaoXML,
    EmailManager,
    SDKManager,
    ItemDataManager,
};

class AtLogout {
public:
    AtLogout(LogoutStep step, std::function<void()> free);
    static void run();  // MyTools::delSingles()
};

// What the scripts ask for once a login is through, in this order. Each step only sends its request.
enum class LoginStep {
    CHandBookProxy,
    MissionManager,
    EmailManager,
    titleManager,
    NPCManager,
    SeedManager,
    netLoadingLayer,
};

class AfterLogin {
public:
    AfterLogin(LoginStep step, std::function<void()> fetch);
    static void run();  // MyTools::getCommonServerInfo()
};
