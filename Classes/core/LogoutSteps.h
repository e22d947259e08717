#pragma once

#include <functional>

// What belongs to one login goes at logout and before a restart.
//
//   static const AtLogout freeShop(&shopXML::destoryInstance);
//
// These go in this order, and before all others. Whatever is new needs no place among them.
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
};

class AtLogout {
public:
    explicit AtLogout(std::function<void()> free);
    AtLogout(LogoutStep step, std::function<void()> free);
    static bool hasOwner(LogoutStep step);
    static void run();  // MyTools::delSingles()
};
