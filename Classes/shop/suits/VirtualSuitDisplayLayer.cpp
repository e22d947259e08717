#include "Classes/shop/suits/VirtualSuitDisplayLayer.h"

#include "Classes/shop/suits/virtualSuitCell.h"

namespace {

constexpr Tags kBackground{1}, kBack{2}, kFrame{3}, kListArea{4};  // of "npcGiftBoard"

}  // namespace

bool VirtualSuitDisplayLayer::init() {
    board_ = showLayout("npcGiftBoard", Hang::TopLeft);
    if (!board_) return false;
    for (const Tags& part : {kBackground, kFrame, kListArea}) board_[part].stretch();
    board_[kBack].show().z(10).onTap([this] { BtnBack(); });
    board_.addTopBar().at(0, 1136);

    columns_ = {board_[kListArea],
                {.size = virtualSuitCell::kFolded, .horizontal = true},
                method(this, &VirtualSuitDisplayLayer::fillColumn)};
    columns_.measureWith([this](const Column& column) { return sizeOf(column).width; });
    columns_.addScrollBar("ui/commonUI/commonUI_squareBG2nd.png");
    return true;
}

void VirtualSuitDisplayLayer::showColumns(const std::vector<int>& ids) {
    selectedIndex = kNone;
    std::vector<Column> columns;
    for (int id : ids) columns.push_back({id, static_cast<int>(columns.size())});
    columns_.show(std::move(columns));
}

void VirtualSuitDisplayLayer::selectSuitByIndex(int index) {
    selectedIndex = index == selectedIndex ? kNone : index;
    columns_.refresh();
    if (index != kNone) columns_.scrollTo(index, true);
}

void VirtualSuitDisplayLayer::cellSizeChanging(float) {
    constexpr float kStep = 50;
    if (growing.index == kNone && shrinking.index == kNone) return stopAction();
    if ((growing.width += kStep) > virtualSuitCell::kUnfolded.width - kStep) growing = {};
    if ((shrinking.width -= kStep) < virtualSuitCell::kFolded.width + kStep) shrinking = {};
    columns_.refresh();
}

void VirtualSuitDisplayLayer::stopAction() {
    unschedule(method(this, &VirtualSuitDisplayLayer::cellSizeChanging));
    growing = shrinking = {};
}

void VirtualSuitDisplayLayer::onExit() {
    stopAction();
    ModalPopup::onExit();
}

Size VirtualSuitDisplayLayer::sizeOf(const Column& column) const {
    for (const Resize& resize : {growing, shrinking})
        if (column.index == resize.index) return {resize.width, virtualSuitCell::kFolded.height};
    return column.index == selectedIndex ? virtualSuitCell::kUnfolded : virtualSuitCell::kFolded;
}

void VirtualSuitDisplayLayer::fillColumn(Ui room, const Column& column) {
    room.addNode().size({virtualSuitCell::kFigureWidth, room.size().height}).onTap([=, this] {
        selectSuitByIndex(column.index);
    });
    if (virtualSuitCell* cell = createCell(column.id)) {
        room.add(cell).z(100).tag(1);
        cell->setSuitCellNodeScale(sizeOf(column));
    }
}
