#include "Classes/fitting/workshop/SelectColorLayer.h"

#include "Classes/core/tables/designXML.h"
#include "Classes/ui/items/clothNode.h"
#include "engine/base/Values.h"

namespace {

constexpr Tags kFrame{1}, kInner{2}, kBlock{3}, kTable{3, 1};  // of "clothesMake_SelectColor"
constexpr int kColumns = 4;
constexpr float kRow = 160;

}  // namespace

SelectColorLayer* SelectColorLayer::createSelectColorLayer(int clothId, int colorId) {
    auto* picker = open();
    if (picker) picker->setClothId(clothId, colorId);
    return picker;
}

bool SelectColorLayer::init() {
    root_ = showLayout("clothesMake_SelectColor");
    closeOutside(root_[kFrame]);
    return true;
}

void SelectColorLayer::setClothId(int clothId, int colorId) {
    const auto colors = designXML::getInstance()->getColorIdVecByClothId(clothId);
    if (colors.empty()) return close();
    if (bool compact = colors.size() <= kColumns; compact != std::exchange(compact_, compact)) {
        const float growth = compact ? -kRow : kRow;
        for (const Tags& box : {kFrame, kInner, kTable}) root_[box].growBy(0, growth);
        root_[kBlock].moveBy(0, growth / 2);
    }
    colors_.ui().remove();
    colors_ = {root_[kTable], {.size = {0, kRow}, .columns = kColumns}, [colorId](Ui cell, int color) {
                   auto* cloth = clothNode::create(color, nullptr, 0, false);
                   if (cell.add(cloth, cell.middle())) cloth->setHighLight(color == colorId);
               }};
    colors_.onTap(method(this, &SelectColorLayer::selectColor));
    colors_.show(colors);
}

void SelectColorLayer::selectColor(int colorId) {
    announce("SELECT_COLOR_CALL_BACK", String::create(std::to_string(colorId)));
    close();
}
