#include "Classes/shop/suits/virtualSuitCell.h"

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/shop/suits/virtualSuitCellNode.h"
#include "Classes/ui/CommonUtils.h"

bool virtualSuitCell::init() {
    Ui cell(this, "suit column");
    Ui plate = cell.addSprite("ui/commonUI/commonUI_txtBG2.png", {130, 50}).z(10);
    nameLabel = plate.addLabel("", 25, plate.middle() + Point(0, 3)).font("simhei").stroke(1);
    selectFrame = cell.addSprite("ui/chatfrdUI/npcUI_NPCExchangeBg.png", {140, 80});
    selectFrame.anchor(0.5f, 0).scale(CommonUtils::getUIScale()).z(-1).hide();
    selectFrame.addSprite("ui/commonUI/commonUI_PlayerBottomRotation.png", {195, 15}).anchor(0.5f, 1).z(-1);
    refreshLayerShow();
    return true;
}

void virtualSuitCell::addCellNode(virtualSuitCellNode* panel) {
    cellNode = Ui(this).add(panel, {kFigureWidth, 0}).tag(3).scale(0, 1);
}

int virtualSuitCell::showSex() const {
    for (int id : clothIds)
        if (const int sex = ItemXMLManager::getInstance()->getClothSex(id); sex == 0 || sex == 1) return sex;
    return 1;
}

void virtualSuitCell::refreshLayerShow() {
    const int sex = showSex();
    const bool girl = sex == 1;
    Ui& figure = girl ? figureSex1 : figureOther;
    if (!figure) {
        auto* made = heroShowLayer::create(sex);
        made->setHeroShowLayerTouchFlag(false);
        figure = Ui(this).add(made, {-130, -100 - screenOffset() + (girl ? 15 : 0)});
        figure.scale(CommonUtils::getUIScale()).z(5).tag(girl ? 101 : 100);
    }
    figure.as<heroShowLayer>()->setClothState(clothIds, true);
    figureSex1.show(girl);
    figureOther.show(!girl);
    refreshSuitCellNodeShow();
}

void virtualSuitCell::refreshSuitCellNodeShow() {
    if (auto* panel = cellNode.as<virtualSuitCellNode>()) panel->setClothIdVec(clothIds);
}

void virtualSuitCell::setSelect(bool on) {
    cellNode.show(on);
    selectFrame.show(on);
}

void virtualSuitCell::setSuitCellNodeScale(Size size) {
    const float unfolded = (size.width - kFolded.width) / (kUnfolded.width - kFolded.width);
    cellNode.scale(unfolded, 1).show(unfolded > 0);
    selectFrame.show(size == kUnfolded);
}

float virtualSuitCell::getSuitCellNodeScale() const { return cellNode ? cellNode.node()->getScaleX() : 0; }
