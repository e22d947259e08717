// The strip from which furniture is put into the room.
#include <algorithm>
#include <numeric>

#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/room/furniture/FloorPiece.h"
#include "Classes/room/furniture/wallItem.h"
#include "Classes/room/virtualHelloWorld.h"

namespace {

struct MainTab {
    const char *picture, *pressedPicture;
    int firstSubType, subTypes;
};
constexpr MainTab kTabs[] = {{"NotAll", "AllWork", 0, 0}, {"ANotWork", "AWork", 1, 6},  {"BNotWork", "BWork", 7, 2},
                             {"CNotWork", "CWork", 9, 3}, {"ENotWork", "EWork", 13, 2}, {"DNotWork", "DWork", 15, 4},
                             {"NotAll", "AllWork", 0, 0}};
constexpr int kAll = 0, kBackToAll = 6, kTabMenuTag = 555, kShopCells = 4;
// In the names of their pictures, by sub-type.
constexpr const char* kSubTypeWords[] = {"",      "desk",     "chair", "bed",    "locker", "kitchen", "bath",
                                         "media", "electric", "item",  "plant",  "food",   "",        "wallpaper",
                                         "board", "window",   "door",  "amulet", "floor"};

bool isSurface(const furnitureItemDetail& record) {
    return record.subtype == kWallpaperSubtype || record.subtype == kFloorSubtype;
}

void reportChoice(const char* label, const char* key, int number) {
    TalkingDataManager::onCustomEventWithMultParameter("System_House", "DHouse_TouchEvent", label,
                                                       text(format(key, number)));
}

Point tileInTheMiddleOfTheView(const Node* camera) {
    MyTools* tools = MyTools::GetInstance();
    const Point corner(static_cast<float>((640 - tools->getROOMRECTWIDTH()) / 2),
                       static_cast<float>((1136 - tools->getROOMRECTHEIGHT()) / 2));
    return grid::tileAt(corner - camera->getPosition() / camera->getScale() + Point(320, 552));
}

// Keeps all touches from the room, and tells of those above the strip.
class PanelLayer : public Layer {
public:
    explicit PanelLayer(Method<> touchedAbove) : touchedAbove_(std::move(touchedAbove)) { setModal(true); }

    bool ccTouchBegan(Touch* touch) override {
        const KeepAlive alive(this);
        if (toNode(touch).y > screenBottom() + 400) touchedAbove_();
        return true;
    }

private:
    Method<> touchedAbove_;
};

}  // namespace

void uiLayer::openSelectFurnitureTable() {
    home::report("House_27");
    if (panelNode_) return closePanel();
    panelRebuildPending_ = false;
    createSelectFurnitureTable();
    if (MyTools::GetInstance()->getGuideState()) notifyScripts("ActionEnd");
}

void uiLayer::createSelectFurnitureTable() {
    if (!roomScene() || panelNode_) return;
    openFurniturePanelAnimation();
    recoverFurniturePlace();
    panelNode_ = ui().add(make<PanelLayer>(Method<>([this] { closePanel(); })));
    furnitureTable_ = {panelNode_,
                       Rect(0, screenBottom() + 105, 640, 230),
                       {.size = {200, 230}, .horizontal = true},
                       method(this, &uiLayer::fillFurnitureCell)};
    furnitureTable_.onTap(method(this, &uiLayer::takeFromPanel));
    refreshFTableByIndex(0);

    tabMenu_ = panelNode_.addMenu().tag(kTabMenuTag);
    for (int tab = kAll; tab <= kBackToAll; ++tab) {
        const Point at = tab == kBackToAll ? Point(70, 380) : Point(70 + 100.f * static_cast<float>(tab), 377);
        tabMenu_
            .addItem(format("ui/homeUI/homeUI_item%s.png", kTabs[tab].picture), at + Point(0, screenBottom()),
                     format("ui/homeUI/homeUI_item%s.png", kTabs[tab].pressedPicture))
            .tag(tab)
            .show(tab != kBackToAll)
            .onTap([=, this] { chooseItemType(tab); });
    }
}

void uiLayer::openFurniturePanelAnimation() { decorationBoard_[kBoardFrame].at(0, 0).show(); }

void uiLayer::closeFurniturePanelAnimation() {
    const Ui frame = decorationBoard_[kBoardFrame];
    frame.at(0, -frame.size().height).hide();
}

void uiLayer::removeTablePart() {
    closeFurniturePanelAnimation();
    panelNode_.remove();
    panelNode_ = tabMenu_ = {};
    furnitureTable_ = {};
    subTypeTable_ = {};
}

void uiLayer::closePanel() {
    removeTablePart();
    panelRebuildPending_ = false;
}

int uiLayer::judgeCreateSelectFurnitureTable() {
    if (!panelRebuildPending_) return 0;
    createSelectFurnitureTable();
    choostItemTypeByIndex(mainTab_);
    furnitureTable_.scrollTo(savedCellIndex_, true);
    panelRebuildPending_ = false;
    return 0;
}

// ---- Tabs

void uiLayer::chooseItemType(int tab) {
    choostItemTypeByIndex(tab);
    reportChoice("House_28", "itemTypeName_%d", tab);
}

void uiLayer::choostItemTypeByIndex(int tab) {
    if (!tabMenu_ || tab <= kAll || tab > kBackToAll) return;
    mainTab_ = tab == kBackToAll ? kAll : tab;
    for (int other = kAll; other <= kBackToAll; ++other)
        tabMenu_[other].show((other == kBackToAll) != (mainTab_ == kAll));
    subTypeTable_.ui().remove();
    subTypeTable_ = {};
    if (mainTab_ != kAll) addSubTypeTable();
    if (panelRebuildPending_)
        refreshFTableByIndex(kTabs[mainTab_].firstSubType + selectedSubTypeIndex_);
    else
        refreshFTable(0);
}

void uiLayer::addSubTypeTable() {
    subTypeTable_ = {panelNode_,
                     Rect(135, screenBottom() + 356, 500, 60),
                     {.size = {100, 50}, .horizontal = true},
                     [this](Ui cell, const int& subType, int index) {
                         cell.addSprite(format("ui/homeUI/homeUI_%sFont%s.png", kSubTypeWords[subType],
                                               index == selectedSubTypeIndex_ ? "White" : "Black"),
                                        {50, 25});
                     }};
    logLine("itemSubTypeTable.y = %f", subTypeTable_.ui().position().y);
    subTypeTable_.onTap([this](const int&, int index) { refreshFTable(index); });
    std::vector<int> subTypes(kTabs[mainTab_].subTypes);
    std::iota(subTypes.begin(), subTypes.end(), kTabs[mainTab_].firstSubType);
    subTypeTable_.show(subTypes);
}

void uiLayer::refreshFTable(int subTypeIndex) {
    const int subType = kTabs[mainTab_].firstSubType + subTypeIndex;
    refreshFTableByIndex(subType);
    reportChoice("House_33", "itemSubTypeName_%d", subType);
    selectedSubTypeIndex_ = subTypeIndex;
    subTypeTable_.refresh();
}

// ---- Cells

std::vector<home::Stock> uiLayer::furnitureFilter() const {
    auto cells = home::stockOf(*roomScene()->getFurnitureItemDetailArray(), shownSubType_);
    cells.resize(cells.size() + kShopCells);
    return cells;
}

void uiLayer::refreshFTableByIndex(int subType) {
    shownSubType_ = subType;
    furnitureTable_.show(furnitureFilter());
}

void uiLayer::reloadFurnitureTable() {
    if (panelNode_) furnitureTable_.update(furnitureFilter());
}

bool uiLayer::isInUse(const furnitureItemDetail& record) const {
    auto coversThisRoom = [&](const Ref<furnitureItemDetail>& copy) {
        return copy->itemID == record.itemID && !copy->partnerOwned && copy->roomID == roomId_;
    };
    return record.roomID > 0 ||
           (isSurface(record) &&
            std::ranges::any_of(roomScene()->getFurnitureItemDetailArray()->all<furnitureItemDetail>(),
                                coversThisRoom));
}

void uiLayer::fillFurnitureCell(Ui row, const home::Stock& stock) {
    const Ui cell = row.addSprite(stock.record ? "ui/homeUI/homeUI_mainFrame3.png" : "ui/homeUI/homeUI_toShop.png");
    cell.at(cell.middle() + Point(20, 0));
    if (!stock.record) return;

    const furnitureItemDetail& record = *stock.record;
    cell.addSprite(record.pictureFile, cell.middle()).fit({cell.size().width - 50, cell.size().height - 50});
    cell.addSprite("ui/homeUI/homeUI_inUseTag.png", cell.middle()).z(1).show(isInUse(record));
    for (int star = 0; star < record.fstar; ++star)
        cell.addSprite("ui/commonUI/commonUI_star1.png", {static_cast<float>(105 - 10 * record.fstar + 20 * star), 50});
    cell.addLabel(ItemXMLManager::getInstance()->getItemName(record.itemID), 25, {100, 195}).color(ink::kTaupe).z(10);
    cell.addLabel(text("uiLayer_cellHaveEquip", stock.placed, stock.owned), 22, {100, 20})
        .color(ink::kTaupe)
        .stroke(ink::kCream, 1)
        .z(10);
}

void uiLayer::takeFromPanel(const home::Stock& stock, int index) {
    if (!stock.record) return popupShopLayer();
    if (stock.record->roomID >= 1) return;
    if (isSurface(*stock.record)) {
        roomScene()->addFurniture(stock.record);
        return reloadFurnitureTable();
    }
    putIntoRoom(stock.record);
    removeTablePart();
    savedCellIndex_ = index;
    panelRebuildPending_ = true;
    logLine("当前选择的家居的信息是：%d, %d, %d", mainTab_, selectedSubTypeIndex_, index);
}

void uiLayer::putIntoRoom(furnitureItemDetail* record) {
    virtualHelloWorld* room = roomScene();
    const bool onWall = record->subtype >= kWindowSubtype && record->subtype <= kWallCharmSubtype;
    record->roomID = roomId_;
    record->tiledPoint = onWall ? Point() : tileInTheMiddleOfTheView(room->getParent());
    // One that was stored while turned comes back unturned, and so must its footprint.
    if (!onWall && std::exchange(record->nowOrientation, 0) % 2 != 0)
        std::swap(record->tiledSize.x, record->tiledSize.y);

    virtualFurniture* piece = room->addFurniture(record);
    if (!piece->canPlace(record->tiledPoint)) piece->setLastTiledPoint(virtualFurniture::kNeverPlaced);
    piece->lift();
    room->raiseItemLayer(piece->getParent());
    piece->setInRangeGrideVisible(onWall ? wallItem::kFreeCell : FloorPiece::kFreeCell);
    piece->refreshMoveBtn();
}
