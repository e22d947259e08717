#pragma once

#include <functional>

#include "Classes/core/CSingleton.h"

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

// What one feature keeps of a login, as a plain record. It begins anew with the next login; it stays in its place,
// since scripts may hold a field for long.
//
//   static UntilLogout<CoupleCard> card;
//   CoupleCard& coupleCard() { return *card; }
template <class T>
class UntilLogout {
public:
    T& operator*() {
        endWithSingletons(&renew);
        return record_;
    }

private:
    static void renew() { record_ = {}; }

    inline static T record_;
    AtLogout renewed_{&renew};
};
