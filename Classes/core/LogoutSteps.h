#pragma once

#include <functional>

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
    StoryTables,
};

class AtLogout {
public:
    AtLogout(LogoutStep step, std::function<void()> free);
    static bool hasOwner(LogoutStep step);
    static void run();  // MyTools::delSingles()
};
