#include "demo/play/Screens.h"

#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/shop/collections/CPanelAchieve.h"
#include "Classes/shop/collections/CPanelHandBookNode.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace {

// The game itself opens neither of these two.

void showReachedNotice() {
    const auto* shopping = CAchieveProxy::getInstance()->getAchieveInfoByID(71'001'001);
    auto* notice = builtPanel<CPanelAchievePop>();
    notice->setPicTexture(CHandBookBackProxy::getInstance()->getAchieveInfoByKind(shopping->kind)->picture);
    notice->setTagName(shopping->desTitle);
    notice->setDec(shopping->des.front());
    notice->addToParent(director().getRunningScene());
}

void showPage() {
    constexpr int kClose = 999, kCellName = 1001, kCellIcon = 1002;
    CHandBookProxy& book = *CHandBookProxy::getInstance();
    const auto& suit = *book.getCollectionInfo(72'000'001);
    auto* page = static_cast<CPanelHandBookNode*>(
        CPanelManager::getInstancePtr()->getOrCreateFromFile(CPanelHandBookNode::kName, "handBookPage.ccbi"));
    page->setClothsName(suit.name);
    page->setProgressInfo(book.getCurClothNum(&suit), static_cast<int>(suit.needItems.size()));
    page->showSuit(suit.needItems, suit.sex);
    page->setRewardPicture(suit.rewardItem);
    page->setRewardInfo(suit.rewardItem, suit.rewardCount);
    page->setRewardState(book.stateOf(suit));
    Ui(page->getUsefulControl(CPanelHandBookNode::kClaimButton)).tag(suit.uid);
    page->ui()[kClose].onTap([page] { page->close(); });

    for (float y = 830; int cloth : suit.needItems) {
        auto* cell = CHandBookClothesNode::createCellNode();
        cell->ui().scale(0.72f);
        Ui(cell->getUsefulControl(kCellName)).itemName(cloth).fit(kItemNameRoom);
        Ui(cell->getUsefulControl(kCellIcon)).itemIcon(cloth, {84, 84});
        page->ui().add(cell, {540, y});
        y -= 100;
    }
    page->setPopPanel(true, page->getTouchPriority());
    page->addToParent(director().getRunningScene());
}

const Screens screens{
    {"handbook", [] { CHandBookBackProxy::getInstance()->openPanel(director().getRunningScene()); }, "tap close"},
    {"handbook-achievements", [] { CAchieveProxy::getInstance()->openUI(director().getRunningScene(), 1); },
     "tap close"},
    {"handbook-suits", [] { CHandBookProxy::getInstance()->openPanelByID(director().getRunningScene(), 2); },
     "tap close"},
    {"handbook-reached", showReachedNotice, "tap outside"},
    {"handbook-page", showPage, "tap close"},
};

}  // namespace
