#include "Classes/HomeScene/home/HomeViews.h"

#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/ui/nodes/RichTextLabel.h"

namespace home {

void showPrice(const Ui& panel, const Price& price, const std::string& screen, bool stroked) {
    constexpr int kSlots = 3, kIcon = 1, kName = 2, kAmount = 3;
    for (int tag = 1; tag <= kSlots; ++tag) panel[tag].hide();
    int used = 0;
    auto show = [&](int itemId, const std::string& name, int amount) {
        if (used == kSlots) return;
        const Ui slot = panel[++used].show();
        slot[kIcon].picture(format("commonItem/%d.png", itemId)).fit({80, 80}, true);
        slot[kName].text(name).fit({116, 28});
        slot[kAmount].number(amount);
        if (!stroked) return;
        slot[kName].stroke(1);
        slot[kAmount].stroke(5);
    };
    if (price.gold >= 1) show(kGoldItem, text(screen + "_gold"), price.gold);
    if (price.diamonds >= 1) show(kDiamondItem, text(screen + "_diamond"), price.diamonds);
    for (auto [itemId, count] : price.items) show(itemId, ItemXMLManager::getInstance()->getItemName(itemId), count);
}

Ui addQuestion(const Ui& parent, const std::string& question, float textX, const Ui::Tap& cancel,
               const Ui::Tap& accept) {
    const Ui frame = parent.addFrame("ui/commonUI/commonUI_mainNoticeBG.png", {426, 290}).insets(60);
    frame.addRichText(question, {350, 80}, {textX, 160},
                      {.color = ink::kBrown, .fontSize = 32, .strokeColor = ink::kBark});
    const Ui menu = frame.addMenu({50, 20});
    menu.addItem("ui/btnTagUI/btn_cancel.png", {80, 45}).onTap(cancel);
    menu.addItem("ui/btnTagUI/btn_accept.png", {250, 45}).onTap(accept);
    return frame;
}

}  // namespace home
