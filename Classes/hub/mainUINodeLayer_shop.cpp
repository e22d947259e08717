#include "Classes/hub/mainUINodeLayer_shop.h"

#include "Classes/core/GameEventListener.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/shop/draws/Gashapon.h"
#include "Classes/shop/stores/shopManager.h"

constexpr int kButtons = 1, kMainButton = 2, kMainDot = 3;
constexpr int kClothes = 3, kFurniture = 4, kCouple = 5, kCapsules = 6, kOldDot = 7;

bool mainUINodeLayer_shop::init() {
    Ui root = Ui(this).addLayout("mainUIShopNode").tag(1);
    for (const char* event : {"COMMON_DATA_CHANGE", "REFRESH_MENU_LOCK_FLAG"})
        listen(this, event, method(this, &mainUINodeLayer_shop::refreshRedPoint));
    schedule(method(this, &mainUINodeLayer_shop::refreshRedPoint), 1);  // a free draw may be back
    root[kMainButton].onTap(method(this, &mainUINodeLayer_shop::BtnMain));
    mainDot_ = root[kMainDot].hide();

    // These have moved into the street; whoever wants them back shows them.
    auto hidden = [root](int tag) -> Ui {
        Ui button = root[{kButtons, tag}];
        return button.at(button.position().x, 0).hide();
    };
    hidden(kClothes).onTap(method(this, &mainUINodeLayer_shop::BtnClothes));
    hidden(kFurniture).onTap(method(this, &mainUINodeLayer_shop::BtnFurniture));
    hidden(kCouple).onTap(method(this, &mainUINodeLayer_shop::BtnCouple)).gray();
    Ui capsules = hidden(kCapsules).onTap(method(this, &mainUINodeLayer_shop::BtnGashapon));
    capsuleDot_ = capsules.addRedPoint(capsules.middle() * 1.6f);
    root[{kButtons, kOldDot}].hide();
    return root;
}

void mainUINodeLayer_shop::refreshRedPoint() {
    bool free = Gashapon::getInstance()->haveFreeRed();
    capsuleDot_.show(free);
    mainDot_.show(free);
}

void mainUINodeLayer_shop::BtnMain() { showScriptModule("Street"); }

void mainUINodeLayer_shop::BtnClothes() {
    shopManager::getInstance()->createWithShopType(SHOP_CLOTHES);
    TalkingDataManager::onMainUIEvent("MainUI_4");
}
void mainUINodeLayer_shop::BtnFurniture() {
    shopManager::getInstance()->createWithShopType(SHOP_FURNITURE);
    TalkingDataManager::onMainUIEvent("MainUI_5");
}
void mainUINodeLayer_shop::BtnCouple() {
    shopManager::getInstance()->createWithShopType(SHOP_COUPLE);
    TalkingDataManager::onMainUIEvent("MainUI_6");
}
void mainUINodeLayer_shop::BtnGashapon() {
    Gashapon::getInstance()->addButtleGumLayer();
    TalkingDataManager::onMainUIEvent("MainUI_3");
}
