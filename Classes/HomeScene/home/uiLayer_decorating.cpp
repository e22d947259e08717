// Decorate mode. The room's working records hold what was accepted, and only that is saved. Their saved copies are
// parallel to them: what differs is what has changed.
#include <algorithm>
#include <set>

#include "Classes/HomeScene/home/popupHomeExpandLayer.h"
#include "Classes/HomeScene/home/popupRoomSetting.h"
#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/avatar/room/virtualPlayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/PlaceOnServer.h"
#include "Classes/room/furniture/virtualFurniture.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/shop/stores/shopManager.h"
#include "Classes/ui/Builders.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/tipS.h"
#include "Classes/ui/widgets/commonTopLayer.h"

namespace {

constexpr int kWalkMarkerTag = 100'100, kGuestActionTag = 334;

MyTools* tools() { return MyTools::GetInstance(); }
GameNetDelegate* server() { return GameNetDelegate::sharedDelegate(); }

auto recordsOf(const virtualHelloWorld* room) {
    return room->getFurnitureItemDetailArray()->all<furnitureItemDetail>();
}
auto savedOf(const virtualHelloWorld* room) { return room->getSavedFIDArray()->all<furnitureItemDetail>(); }
bool isHere(const furnitureItemDetail& record) { return record.roomID == tools()->sc_nowRoomID; }

// Without the avatars.
std::vector<Ref<virtualFurniture>> piecesIn(const virtualHelloWorld* room) {
    std::vector<Ref<virtualFurniture>> pieces;
    for (const Layer* layer : {room->getWallItemsLayer(), room->getCarpetLayer(), room->getGroundItemsLayer()})
        for (const auto& piece : childrenOf<virtualFurniture>(layer))
            if (!dynamic_cast<virtualPlayer*>(piece.get())) pieces.push_back(piece);
    return pieces;
}

// What is changed before the server has answered a save would be lost, or placed twice. After a lost answer that lasts
// until the room has been entered anew.
class RestWhileSaving : public Layer {
public:
    RestWhileSaving() { setModal(true); }
    bool isModal() const override {
        constexpr int kSavesAndWaysIn[] = {10005, 10022, 1002, 1156};
        return Layer::isModal() &&
               (PlaceOnServer::get().isToBeTold() ||
                std::ranges::any_of(kSavesAndWaysIn, [](int cmd) { return server()->isUnderWay(cmd); }));
    }
    bool ccTouchBegan(Touch* touch) override {
        const bool rests = Layer::ccTouchBegan(touch);
        if (rests && !server()->isConnected()) tipS::createWithXml("uiLayer_tipReconnecting");
        return rests;
    }
};

}  // namespace

void uiLayer::addDecorateMenu() {
    const Ui menu = addMenu(kDecorateMenu).hide();
    const float low = screenBottom() + 50, high = screenTop() - 50;
    menu.addItem("ui/homeUI/homeUI_saveBTN.png", {320, low}).onTap([this] { runToplay(); });
    menu.addItem("ui/iconUI/iconUI_menuIcon.png", {560, low}).onTap([this] { openSelectFurnitureTable(); });
    menu.addItem("ui/iconUI/iconUI_clearIcon.png", {50, low}).onTap([this] { removeAllFurniturePlace(); });
    menu.addItem("ui/iconUI/iconUI_homeSellClearIcon.png", {150, low}).onTap([this] { recoverAllFurniturePlace(); });
    menu.addItem("ui/iconUI/iconUI_backStepIcon.png", {50, high}).onTap([this] { leavePlaceModeWithoutSave(); });
    addLockable(menu, "ui/mainUI/mainUI_mallIcon.png", {590, high}, [this] { popupShopLayer(); });
    addLockable(menu, "ui/iconUI/iconUI_mainIncreaseIcon.png", {590, high - 120}, [this] { showHomeExpandLayer(); })
        .tag(kExpandButton)
        .show(!home::isCouples());
    menu.add(make<RestWhileSaving>(), {}).z(1000);
}

void uiLayer::showControls(bool decorating) {
    for (int tag : {kHeadIcon, kBottomMenu, kCoupleButton, kCoupleButtons, kLeftMenu, kBackMenu})
        ui().ifThere(tag).show(!decorating);
    ui()[kSettingsMenu].show(!decorating && home::isOwn());  // visitors come here when the owner saves
    Ui(topBar_.get()).show(!decorating);
    ui()[kDecorateMenu].show(decorating);
    decorationBoard_[kBoardStrip].show(decorating);
}

void uiLayer::removeCharacters() {
    virtualHelloWorld* room = roomScene();
    room->removeCharacter(room->getPlayer1());
    room->removeCharacter(room->getHouseKeeper());
    for (const auto& avatar : room->getOtherPlayerArr()->all<virtualPlayer>()) room->removeCharacter(avatar);
    room->setPlayer1(nullptr);
    room->setHouseKeeper(nullptr);
}

void uiLayer::runToPlace() {
    if (home::isCouples()) {
        server()->CS_Move_CP_Home_Furniture();
        return;
    }
    home::report("House_8");
    beginPlace();
}

void uiLayer::beginPlace() {
    virtualHelloWorld* room = roomScene();
    if (!room || panelNode_) return;
    room->setModePlace(true);
    room->removeChildByTag(kWalkMarkerTag);
    removeCharacters();
    room->stopActionByTag(virtualHelloWorld::kItemButtonActionTag);
    room->stopActionByTag(kGuestActionTag);
    room->removeAllGroundItemButton();
    showControls(true);
    refreshExpandButton();
    openSelectFurnitureTable();
}

void uiLayer::refreshExpandButton() {
    if (const auto next = home::expansionOf(tools()->sc_nowRoomScale); next && next->newScale != 0) return;
    logLine("没有找到本地扩建数据");
    ui()[{kDecorateMenu, kExpandButton}].hide().enable(false);
}

// ---- Saving

void uiLayer::runToplay() {
    if (!roomScene()) return;
    home::report("House_22");
    recoverFurniturePlace();
    const auto records = recordsOf(roomScene()), saved = savedOf(roomScene());
    if (std::ranges::none_of(records,
                             [](auto& record) { return record->subtype == kDoorSubtype && isHere(*record); })) {
        logLine("房间内至少要有一扇门");
        tipS::createWithXml("uiLayer_tipNoDoor");
        return;
    }

    const Ref<Array> changed = Array::create(), added = Array::create();
    for (std::size_t i = 0; i < records.size() && i < saved.size(); ++i) {
        if (records[i]->roomID >= 1 && saved[i]->roomID == 0)
            added->add(records[i]);
        else if (!home::isPlacedAlike(*records[i], *saved[i]))
            changed->add(records[i]);
    }
    logLine("修改过的家具数量%d,新放上去的家具数量%d", changed->count(), added->count());
    if (!home::isCouples())
        server()->CS_Home_Save_Furniture(changed, added);
    else if (server()->CS_CP_Home_Save_Furniture(changed, added) && changed->count() + added->count() == 0)
        saveFurnitureSuccess();
}

void uiLayer::saveFurnitureSuccess() {
    virtualHelloWorld* room = roomScene();
    if (!room) return;
    closePanel();
    room->setModePlace(false);
    showControls(false);

    removeCharacters();
    for (Layer* layer : {room->getWallLayer(), room->getWallItemsLayer(), room->getGroundLayer(),
                         room->getCarpetLayer(), room->getGroundItemsLayer()})
        layer->removeAllChildren();
    room->getGroundItemsArray()->removeAll();
    room->cleanVisibleArray();
    recoverFurniturePlace();
    room->getFurnitureItemDetailArray()->removeAll();
    room->initFurnitureData();
    room->refreshAllFurniture();
    room->refreshAllPlayer();
    room->offerGroundItemButtons();
}

// ---- Taking back

void uiLayer::recoverFurniturePlace() {
    if (roomScene()) roomScene()->endEditing();
}

void uiLayer::removeAllFurniturePlace() {
    home::report("House_24");
    commonSetting::createCommonSettingLayer(text("uiLayer_Ensure_RemoveAllFurniture"),
                                            method(this, &uiLayer::BtnEnsureCleanAllFurniture),
                                            method(this, &uiLayer::BtnCancelCleanAllFurniture), false, 30, true);
}

void uiLayer::BtnEnsureCleanAllFurniture() {
    commonSetting::destoryCommonSettingLayer();
    ensureRemoveAllFurnitruePlace();
}

void uiLayer::BtnCancelCleanAllFurniture() { commonSetting::destoryCommonSettingLayer(); }

void uiLayer::ensureRemoveAllFurnitruePlace() {
    if (!roomScene()) return;
    for (const auto& record : recordsOf(roomScene()))
        if (isHere(*record) && record->subtype != kWallpaperSubtype && record->subtype != kFloorSubtype)
            record->roomID = 0;
    for (const auto& piece : piecesIn(roomScene())) piece->setFurnitureUnUsed();
    recoverFurniturePlace();
    reloadFurnitureTable();
}

void uiLayer::recoverAllFurniturePlace() {
    virtualHelloWorld* room = roomScene();
    if (!room) return;
    home::report("House_25");
    room->getWallLayer()->removeAllChildren();
    room->getGroundLayer()->removeAllChildren();
    ensureRemoveAllFurnitruePlace();
    room->getFurnitureItemDetailArray()->removeAll();
    for (const auto& record : savedOf(room))
        room->getFurnitureItemDetailArray()->add(furnitureItemDetail::copy(record));
    room->refreshAllFurniture();
    room->bubbleSort();
    reloadFurnitureTable();
}

void uiLayer::leavePlaceModeWithoutSave() {
    if (!roomScene()) return;
    home::report("House_21");
    recoverFurniturePlace();
    if (std::ranges::equal(recordsOf(roomScene()), savedOf(roomScene()),
                           [](auto& now, auto& saved) { return home::isPlacedAlike(*now, *saved); }))
        return discardChanges();
    logLine("弹窗确认");
    if (!popupRoomSetting::find()) ui().add(popupRoomSetting::create());
}

// The empty save tells the server that the partner may decorate again.
void uiLayer::discardChanges() {
    if (home::isCouples()) server()->CS_CP_Home_Save_Furniture(nullptr, nullptr);
    recoverAllFurniturePlace();
    saveFurnitureSuccess();
}

// ---- More furniture, more room

void uiLayer::popupShopLayer() {
    home::report("House_23");
    logLine("商店按钮");
    if (panelNode_) closePanel();
    shopManager::getInstance()->createWithShopType(SHOP_FURNITURE);
}

void uiLayer::showHomeExpandLayer() {
    if (home::isCouples() || popupHomeExpandLayer::find()) return;
    home::report("House_54");
    if (panelNode_) closePanel();
    logLine("弹出扩建小屋确定界面");
    ui().add(popupHomeExpandLayer::create());
}

// The bag is asked, since not every change comes with a notice that names the piece.
void uiLayer::refreshFurnitureItemDetailArray() {
    virtualHelloWorld* room = roomScene();
    if (!room || !MyTools::isSelfUserId(owner_)) return;
    std::set<int> known;
    for (const auto& record : recordsOf(room))
        if (!record->partnerOwned) known.insert(record->uniqueID);
    std::vector<FurnitureCopy> gained;
    for (const FurnitureCopy& piece : tools()->bag.furniture)
        if (piece.room == 0 && !known.contains(piece.uid)) gained.push_back(piece);

    Array *records = room->getFurnitureItemDetailArray(), *saved = room->getSavedFIDArray();
    const int first = records->count();
    room->addRecords(gained);
    for (int i = first; i < records->count(); ++i)
        saved->add(furnitureItemDetail::copy(records->at<furnitureItemDetail>(i)));
    reloadFurnitureTable();
}
