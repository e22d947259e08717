#include <gmock/gmock.h>

#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/shop/suits/CPanelClothItemNode.h"
#include "Classes/shop/suits/CPanelClothTipInfo.h"
#include "Classes/shop/suits/showListSuitLayer.h"
#include "Classes/shop/suits/suitsShowLayer.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "engine/scene/Scene.h"
#include "tests/fixtures/Stage.h"

namespace {

using Suits = Stage;

TEST_F(Suits, OneColumnOfTheStripUnfoldsAtATime) {
    open("suit-strip");
    auto* strip = showListSuitLayer::find();
    EXPECT_FALSE(find("草帽"));
    tap(Point(240, 500));
    EXPECT_EQ(strip->getSelectedIndex(), strip->kNone);
    tap(Point(220, 500));
    settle();
    savePicture("suit-strip-unfolded");
    EXPECT_TRUE(find("草帽"));
    EXPECT_TRUE(find("commonUI_tagReady1"));

    tap(Point(600, 500));
    settle();
    EXPECT_EQ(strip->getSelectedIndex(), 1);
    EXPECT_TRUE(find("海军外套"));
    EXPECT_FALSE(find("草帽"));
    strip->selectSuitByIndex(1);
    EXPECT_FALSE(find("海军外套"));

    showListSuitLayer::createshowListSuitLayer(21);
    EXPECT_EQ(showListSuitLayer::find(), strip);
    EXPECT_TRUE(find("6/6"));
}

class SlowStrip : public showListSuitLayer {
public:
    using showListSuitLayer::showListSuitLayer;
    void unfoldFirst() {
        selectSuitByIndex(0);
        growing = {0, virtualSuitCell::kFolded.width};
    }
    void step() { cellSizeChanging(0); }
};

TEST_F(Suits, AColumnCanUnfoldStepByStep) {
    playAs("advanced");
    enterGame();
    auto* strip = make<SlowStrip>(3);
    director().getRunningScene()->addChild(strip);
    strip->unfoldFirst();
    for (float unfolded : {50 / 180.f, 100 / 180.f, 1.f, 1.f}) {
        strip->step();
        EXPECT_FLOAT_EQ(dynamic_cast<virtualSuitCell&>(*find(row(0), "showListSuitCell")).getSuitCellNodeScale(),
                        unfolded);
    }
}

TEST_F(Suits, ASingleSuitCountsAndMarksWhatIsLacking) {
    EXPECT_FALSE(suitsShowLayer::create(999));
    playAs("advanced");
    server.player()->items.erase(200654);
    open("single-suit");
    savePicture("single-suit-lacking");
    EXPECT_TRUE(find("拥有 3/4"));
    ASSERT_TRUE(find("commonUI_tagReady6"));
    EXPECT_EQ(find("commonUI_tagReady6")->getParent()->getTag(), 200654);

    runScript("smgr.showView = function(_, view, _, id) shown = view .. id end");
    tap("commonUI_tagReady6");
    runScript("assert(shown == 'ClothItemInfo200654')");
    tap("iconUI_backStepIcon");
    EXPECT_FALSE(CPanelManager::getInstancePtr()->get(CPanelClothTipInfo::kName));
}

TEST_F(EmptyStage, TheStarsOfAClothStayCentredHoweverOftenItIsFilled) {
    CPanelClothItemNode* cell = add(CPanelClothTipInfo::createClothItemNode());
    Ui stars = cell->ui()[{1000, 2000}];
    const float home = stars.position().x;
    strCloth cloth = *ItemXMLManager::getInstance()->getClothDataById(200660);
    for (auto [count, shift] : {std::pair{3, 26}, {3, 26}, {7, -26}}) {
        cloth.star = count;
        cell->setItemInfo(&cloth);
        EXPECT_EQ(stars.position().x - home, shift);
        EXPECT_TRUE(stars[2003].isVisible());
        EXPECT_EQ(stars[2004].isVisible(), count > 3);
    }
    const Node* icon = cell->ui()[{1000, 1002}].node();
    EXPECT_FLOAT_EQ(icon->getBoundingBox().size.width, 100);
    cell->setItemInfo(&cloth, {60, 60});
    EXPECT_FLOAT_EQ(icon->getBoundingBox().size.width, 60);
}

}  // namespace
