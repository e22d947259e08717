#include "Classes/mission/BigGateSelectLayer.h"

#include "Classes/core/player/Changes.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/ui/List.h"
#include "Classes/ui/tipS.h"

namespace {

enum { kTitle = 3, kChapters = 4, kStars = 5, kControls = 6, kMissionPanel = 101 };
enum { kFrame = 1, kEasyBackground = 2, kHeading = 3, kListBox = 4, kHardBackground = 5 };
enum { kPicture = 1, kName = 4, kLock = 5, kCurrentMark = 200000 };

// Where the tiles of a row take taps; of two that overlap, the left one.
constexpr int kTiles = 3;
constexpr float kTileLeft[kTiles] = {-12, 142, 332}, kTileBottom = 20;
constexpr Size kTileSize{175, 143};

bool showsHardGates() { return SelectMissionLayer::getGateType() == GATE_TYPE_FAERIE; }
int gateCount() { return missions().getMaxWorldNum(SelectMissionLayer::getGateType()); }

void fillTile(const Ui& tile, int number, int gate) {
    const bool locked = !missions().isBigGateUnlocked(gate);
    tile[kName].text(missions().getworldName(gate));
    tile[kPicture].picture(format("ui/ccactionUI/cca_actBG%d.png", number)).gray(locked);
    tile[kLock].show(locked);
    if (missions().getGateType() == SelectMissionLayer::getGateType() &&
        number == MissionManager::getWorldIdByStoryId())
        tile.addArmature("zhangjiexuanze", {0, -5}).z(10).tag(kCurrentMark);
}

}  // namespace

bool BigGateSelectLayer::init() {
    const float cut = 1.5f * screenOffset();
    Ui root = showLayout("ccaUI").moveBy(0, screenOffset() / 3);
    for (int tag : {kTitle, kStars, kControls, kMissionPanel}) root[tag].hide();
    Ui chapters = root[kChapters].show();
    closeOutside(chapters[kFrame].stretch(1.5f));
    chapters[kEasyBackground].stretch(1.5f).show(!showsHardGates());
    chapters[kHardBackground].stretch(1.5f).show(showsHardGates());
    chapters[kHeading].moveBy(0, -cut / 2);

    std::vector<int> firstNumbers;
    for (int number = 1; number <= gateCount(); number += kTiles) firstNumbers.push_back(number);
    Ui box = chapters[kListBox].stretch(1.5f).moveBy(0, cut / 2);
    const List<int> rows(box, {.size = {0, 200}}, method(this, &BigGateSelectLayer::fillRow));
    rows.show(firstNumbers);
    listen(this, kPlayerChanged, [rows] { rows.refresh(); });
    return true;
}

void BigGateSelectLayer::fillRow(Ui row, int firstNumber) {
    Ui tiles = row.addLayout("actNode", row.middle()).z(1).tag(1);
    for (int i = 0; i < kTiles; ++i) {
        const int number = firstNumber + i, gate = number + (showsHardGates() ? kHardGateOffset : 0);
        if (!tiles[1 + i].show(number <= gateCount()).isVisible()) continue;
        fillTile(tiles[1 + i], number, gate);
        row.addNode({kTileLeft[i], kTileBottom}).size(kTileSize).z(-i).onTap([this, gate] { choose(gate); });
    }
}

void BigGateSelectLayer::choose(int gate) {
    logLine("当前选择的大关卡是：%d", gate);
    if (!missions().isBigGateUnlocked(gate)) {
        tipS::create(whyLocked(text("BigGateSelectLayer_GateUnLock")));
        return;
    }
    if (auto* choice = SelectMissionLayer::createSelectMissionLayer()) choice->selectGateByIndx(gate);
    close();
}

void BigGateSelectLayer::tappedOutside(Touch*) {
    close();
    if (getFromSelectLayer()) SelectMissionLayer::createSelectMissionLayer();
}
